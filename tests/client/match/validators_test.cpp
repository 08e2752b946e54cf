/*
 * Plays a match through BoardFixture and checks validator components against the open question.
 * One test judges offered and unoffered entities over up to 40 questions; the other keeps one
 * validator alive across two questions. Both call Begin() and then RunToQuestion() before a
 * validator gets time to run.
 */
#include "client/match/selection/validators.h"

#include <gtest/gtest.h>

#include "client/match/board_fixture.h"
#include "client/match/nodes/choices.h"
#include "client/match/selection/offers.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// Judge() returns what a validator says of an entity while a question is open.
class MatchValidators : public BoardFixture {
 protected:
  template <class T>
  bool Judge(EntityComponent& entity) {
    SceneObject& object = Scenes::Main().Active().Create("View");
    object.Add<EntityView>().Init(&entity, nullptr);
    const auto& validator = object.CreateChild("Part").Add<T>();
    RunFor(0.1);
    // Copied out before Destroy(), since the validator belongs to the object being removed.
    const bool valid = validator.Valid;
    object.Destroy();
    return valid;
  }
};

TEST_F(MatchValidators, TellWhatAQuestionOffers) {
  Begin();
  int lists = 0;
  for (int step = 0; step < 40 && RunToQuestion(); ++step, AnswerAtRandom()) {
    const auto* list = Question()->As<IEntityListSelection>();
    // Skipped questions still get answered, because continue runs the loop's AnswerAtRandom().
    if (!list || list->AvailableSelections().empty()) continue;
    ++lists;
    EntityComponent& offered = *Tree().Find(list->AvailableSelections().front());
    EXPECT_TRUE(Judge<AvailableSelectionValidator>(offered));
    EXPECT_TRUE(Judge<SelectionFilterValidator>(offered));
    EXPECT_FALSE(Judge<AvailableSelectionValidator>(*Tree().Playmat()));
    EXPECT_TRUE(Judge<SelectableChildValidator>(*offered.Parent()));
    EXPECT_FALSE(Judge<SelectableChildValidator>(*Tree().GetPlaymatPile("Discard")));
    EXPECT_TRUE(Judge<TutorialSelectionAvailableValidator>(*Tree().GetPlaymatPile("Discard"))) << "this is no lesson";
  }
  // At least 11 usable lists are required, so the test cannot pass with its loop checks
  // unexercised.
  EXPECT_GT(lists, 10);
}

TEST_F(MatchValidators, AStepIsJudgedOnceAndTheNextAnew) {
  Begin();
  ASSERT_TRUE(RunToQuestion());
  auto& validator = Scenes::Main().Active().Create("Part").Add<selectionKindValidator>();
  validator.selectionKind = Question()->Kind();
  RunFor(0.1);
  EXPECT_TRUE(validator.Valid);
  // The changed kind leaves the result true while this question stays open; it counts only at the
  // next one, where "another" gives false.
  validator.selectionKind = "another";
  RunFor(0.1);
  EXPECT_TRUE(validator.Valid);
  AnswerAtRandom();
  ASSERT_TRUE(RunToQuestion());
  RunFor(0.1);
  EXPECT_FALSE(validator.Valid);
}

}  // namespace
}  // namespace client::match
