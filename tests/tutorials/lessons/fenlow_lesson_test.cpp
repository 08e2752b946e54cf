/*
 * Checks the alliance's lesson: its scripted opening, the free choices of the second turn, the
 * explanation of organizing and the win at fifteen points. Where the lesson leaves the choice
 * open, the tests answer themselves with Choose, Use or Decline, and then let the lesson go on.
 * The fixture reads supporters, officers and hidden elements from the current match on each call.
 */
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using testing::AllOf;
using testing::IsSubsetOf;

class FenlowLessonTest : public LessonTest {
 protected:
  FenlowAlliancePlayer& learner() { return dynamic_cast<FenlowAlliancePlayer&>(Player(FenlowAlliance)); }

  // Keeps the order of the pile, so the comparisons below also check in which order cards are
  // added and spent.
  std::vector<Suits> supporters() {
    std::vector<Suits> suits;
    for (const Entity* card : learner().supporters->Children()) suits.push_back(Suit(*card));
    return suits;
  }
  std::vector<std::string> hidden() { return learner().GetAttributeValue(KavonAttributes::HiddenVisualElements, {}); }
};

TEST_F(FenlowLessonTest, TheFirstTurnsAreAsTheirTextsSay) {
  using enum Suits;
  StartLesson("Tutorial04");
  EXPECT_THAT(supporters(), ElementsAre(Fox, Rabbit, Mouse));
  EXPECT_THAT(hidden(), ElementsAre("Bases", "Officers"));

  PlayThroughTurn(0);
  EXPECT_THAT(Clearings(learner().GetActiveTokens(TokenTypes::Sympathy)), ElementsAre(3, 5));
  // The fox and the rabbit of the start are gone, the mouse is left, and two foxes have come in
  // behind it.
  EXPECT_THAT(supporters(), ElementsAre(Mouse, Fox, Fox));
  EXPECT_THAT(Goals(), ElementsAre("403 2/5"));
  EXPECT_THAT(Clearings(Player(OstrelBryx).GetActiveBuildings(BuildingTypes::Recruiter)), ElementsAre(5));
  EXPECT_EQ(Points(FenlowAlliance), 2);

  // A single answer adds an officer and a point, and brings the two hidden elements into view.
  Follow();
  EXPECT_EQ(Points(FenlowAlliance), 3);
  EXPECT_EQ(learner().officerPile->Children().size(), 1u);
  EXPECT_THAT(hidden(), IsEmpty());
}

// The second turn leaves it to the learner whether to spread sympathy, and what to do with the one card.
TEST_F(FenlowLessonTest, TheBaseHoldsWhateverTheLearnerMakesOfTheSecondTurn) {
  const struct {
    std::optional<int> spreadsTo;
    // An empty value means that the learner declines. The first way declines both, and the others
    // spread to clearing 4 or 9 and use the card to craft or to mobilize.
    std::optional<AbilityID> usesCardTo;
  } ways[] = {{}, {4, abilities::CraftAbility}, {9, abilities::MobilizeAbility}};
  for (const auto& [spreadsTo, usesCardTo] : ways) {
    SCOPED_TRACE(spreadsTo.value_or(-1));
    StartLesson("Tutorial04");
    // Cue 1015 marks the point from which the lesson demands nothing, so the test has to answer by
    // itself.
    FollowUntil([&] { return Ran().contains(1015); });
    spreadsTo ? Choose(Node(*spreadsTo)) : Decline();
    EXPECT_THAT(Standing(), ElementsAre(100));
    usesCardTo ? Use(*usesCardTo, learner().hand->Children()) : Decline();
    PlayThroughTurn(3);

    EXPECT_EQ(Warriors(FenlowAlliance, Node(5)), 2);
    EXPECT_EQ(Warriors(OstrelBryx, Node(5)), 0);
    EXPECT_THAT(NeverRan(), ElementsAre(1027, 1028, 1029, 1030, 1031, 1032));
    // The ways score differently, so the expected goal is built from the actual points.
    EXPECT_THAT(Goals(), Contains(fmt::format("401 {}/15", Points(FenlowAlliance))));
    EXPECT_THAT(Standing(), IsEmpty());
  }
}

TEST_F(FenlowLessonTest, TrainingComesFirstAndOrganizingIsExplainedWhereABaseIsMissing) {
  StartLesson("Tutorial04");
  PlayThroughTurn(3);
  PlayUntil([&] { return Ran().contains(1030); });
  Follow();
  EXPECT_EQ(learner().officerPile->Children().size(), 2u);
  // The lesson no longer disables the undo, but the match has nothing here that could be taken
  // back.
  EXPECT_TRUE(learner().NotDisabled("Undo"));
  EXPECT_FALSE(CanUndo());

  PlayUntil("FenlowAllianceEveningAction");
  Use(abilities::FenlowAllianceMoveAbility, {Pieces(FenlowAlliance, PieceTypes::Warrior, Node(5)).front()});
  // Picking the warrior isn't enough for the explanation. It comes after the destination and the
  // number have been chosen too.
  EXPECT_FALSE(Ran().contains(1027));
  Choose(Node(6));
  ChooseNumber(1);
  EXPECT_EQ(Said().back(), "tutorial4.organize.goal");
  // Taken just before organizing. The first two entries are the goals of sympathy and points,
  // which the undo must bring back exactly.
  const std::vector<std::string> before = Goals();
  Use(abilities::OrganizeAbility, Pieces(FenlowAlliance, PieceTypes::Warrior, Node(6)));
  EXPECT_THAT(Goals(), Contains("402 1/1 done"));

  // After the undo, the step no longer counts for the goals of sympathy and points.
  EXPECT_THAT(Goals(), AllOf(Not(Contains(before.at(0))), Not(Contains(before.at(1)))));
  Undo();
  EXPECT_THAT(Goals(), AllOf(Contains(before.at(0)), Contains(before.at(1))));
}

TEST_F(FenlowLessonTest, IsWonAtFifteenPoints) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("Tutorial04", seed);
    ASSERT_TRUE(PlayToTheEnd());
    EXPECT_GE(Points(FenlowAlliance), 15);
    // The last action may pass fifteen points, but not by five or more.
    EXPECT_LT(Points(FenlowAlliance), 20);
    // Cue 1027 belongs to organizing, which a learner can win without.
    EXPECT_THAT(NeverRan(), IsSubsetOf({1027}));
    EXPECT_THAT(Standing(), IsEmpty());
  }
}

TEST_F(FenlowLessonTest, MayBeLeftAndContinued) {
  // The second match is left open after turn 3, so the checks below look at a lesson that was
  // reloaded on the way.
  ExpectLeavingMakesNoDifference("Tutorial04", 3);
  EXPECT_THAT(hidden(), IsEmpty());
  EXPECT_EQ(Warriors(FenlowAlliance, Node(5)), 2);
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
