/*
 * Runs an action on a prepared answer, and checks which ability or button it picks, what it sends
 * and whether it succeeds. On() wraps the action in a context whose target is the answer of the
 * first player, runs it and hands it back, so that a test can read `succeeded`. The test ability
 * and the button rules write to the shared `notes`, whose order shows what ran first. The filter
 * tests run no rules: they build questions by hand and read the attributes that come back.
 */
#include "engine/actions/cost_action.h"
#include "engine/actions/events.h"
#include "engine/actions/run_choice.h"
#include "engine/entities/ability.h"
#include "engine/entities/selection_filter.h"
#include "engine/pickers/target_response_queue.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

namespace card_game {
namespace {

// Costs a note, and notes down the number that was chosen for it.
class Ability : public AbilityDefinition {
 public:
  Ability(Match& match, std::vector<std::string>& notes) : AbilityDefinition(match, "Ability", nullptr), notes(notes) {}

  foundation::AbilityID GetAbilityID() const override { return {}; }
  // Takes the number off the queue of responses in the answer, so the 7 that Answer() puts there
  // ends up as "chosen 7".
  Steps<ActionPtr> Action(Context context) override {
    notes.push_back("chosen " +
                    std::to_string(context.GetTarget<TargetResponseQueue>().Dequeue<IntTargetResponse>()->amount));
    co_return;
  }
  std::shared_ptr<CostAction> Cost(const Context&) override {
    struct Paid : CostAction {
      Paid(Match& match, std::vector<std::string>& notes) : CostAction(match), notes(notes) {}
      // RunAbility is expected to run this cost in spite of the `false`: the first test finds
      // "paid after 1" in the notes.
      bool CanBePaid(const Context&) const override { return false; }
      Steps<ActionPtr> execute() override {
        const auto& game = static_cast<CardGameMatch&>(match);
        // The count of SelectionFinished messages sent so far proves the order: a 1 means that the
        // question was closed before the cost was paid.
        notes.push_back("paid after " + std::to_string(game.Sent<SelectionFinished>().size()));
        co_return;
      }
      std::vector<std::string>& notes;
    };
    return Make<Paid>(match, notes);
  }

 private:
  std::vector<std::string>& notes;
};

class ChoicesTest : public RulesTest {
 protected:
  // Runs an action on an answer of the first player.
  template <class T>
  std::shared_ptr<T> On(std::shared_ptr<T> action, Aim answer) {
    Run(WithContext(action, Context(match->players[0], std::move(answer))));
    return action;
  }
  Aim Answer(EntityID chosen) {
    EntityIDTargetResponses answer;
    answer.entityID = chosen;
    answer.targetResponses = {Make<IntTargetResponse>(7)};
    return answer;
  }
};

// With `true`, the ability is found by the entity that the answer names, then paid, then run. In
// the second part the ability is preset and the flag is `false`: the cost is skipped, and it
// doesn't matter that the answer names an unknown entity.
TEST_F(ChoicesTest, AnAbilityIsPaidAndThenActsOnWhatWasChosenForIt) {
  Ability& ability = Create<Ability>(*match, notes);
  EXPECT_TRUE(On(Make<RunAbility>(true, *match), Answer(ability.entityID))->succeeded);
  EXPECT_THAT(notes, ElementsAre("paid after 1", "chosen 7"));
  EXPECT_EQ(match->sent[0].first, match->players[0]->accountID);
  notes.clear();

  auto preset = Make<RunAbility>(false, *match);
  preset->selectedAbility = &ability;
  On(preset, Answer(EntityID::New()));
  EXPECT_THAT(notes, ElementsAre("chosen 7"));
}

// The first identifier belongs to no entity, the second to the deck, which is an entity but no
// ability. Both attempts fail with one log entry instead of an exception.
TEST_F(ChoicesTest, AnAnswerThatNamesNoAbilityRunsNothing) {
  EXPECT_FALSE(On(Make<RunAbility>(true, *match), Answer(EntityID::New()))->succeeded);
  EXPECT_FALSE(On(Make<RunAbility>(true, *match), Answer(match->deck->entityID))->succeeded);
  EXPECT_EQ(errors.size(), 2u);
}

// The answer is an index from zero, and the chosen action still sees it as its target: 1 runs "b"
// and gives "b1". With two buttons, 2 and -1 are out of range and run nothing, yet
// SelectionFinished goes out for all three answers.
TEST_F(ChoicesTest, AButtonRunsItsAction) {
  const auto note = [this](std::string name) {
    return Rule([this, name](Context context) { notes.push_back(name + std::to_string(context.GetTarget<int>())); });
  };
  const std::vector<ActionPtr> responses = {note("a"), note("b")};
  EXPECT_TRUE(On(Make<CustomChoiceActions>(responses, *match), 1)->succeeded);
  EXPECT_FALSE(On(Make<CustomChoiceActions>(responses, *match), 2)->succeeded);
  EXPECT_FALSE(On(Make<CustomChoiceActions>(responses, *match), -1)->succeeded);
  EXPECT_THAT(notes, ElementsAre("b1"));
  EXPECT_EQ(match->Sent<SelectionFinished>().size(), 3u);
}

// The second reaction must be appended to the list that the first one left. If it replaced that
// list, just the amount 2 would remain.
TEST_F(ChoicesTest, ReactionsThatAPlayerHasYetToMakeAddUp) {
  CardPlayer& player = *match->players[0];
  Run(AsAction({AddReaction(player, {.amount = 1}), AddReaction(player, {.amount = 2})}, *match));
  const auto reactions = player.GetAttributeValue(TCAttributes::Reactions, {});
  ASSERT_EQ(reactions.size(), 2u);
  EXPECT_EQ(reactions[0].amount, 1);
  EXPECT_EQ(reactions[1].amount, 2);
  EXPECT_EQ(match->Sent<AttributeModified>().size(), 2u);
}

// ---- Filters

struct Filter : SelectionFilter {
  Filter(bool valid, int choice) : valid(valid), choice(choice) {}
  bool IsValid(const SelectionMessage&) const override { return valid; }
  // The choice serves as a label: reading it back tells which filter was picked.
  MutableAttributes GetAttributes(const SelectionMessage&) const override {
    return PlayerSelectionFiltering::ForceIntChoice(choice);
  }
  bool valid;
  int choice;
};

// Filter 1 isn't valid for the question, so 2 wins, and 3 is passed over because it comes later.
// The filters for computer players are a separate list, hence 4.
TEST_F(ChoicesTest, TheFirstFilterMeantForAQuestionCounts) {
  PlayerSelectionFiltering filtering(*match);
  const IntChoiceRequired question;
  EXPECT_EQ(filtering.GetValidSelectionFilter(question), nullptr);
  filtering.filters = {Make<Filter>(false, 1), Make<Filter>(true, 2), Make<Filter>(true, 3)};
  filtering.aiFilters = {Make<Filter>(true, 4)};
  const auto choice = [&](const SelectionFilter* filter) {
    return filter->GetAttributes(question).GetAttributeValue(CoreAttributes::ForceIntChoice);
  };
  EXPECT_EQ(choice(filtering.GetValidSelectionFilter(question)), 2);
  EXPECT_EQ(choice(filtering.GetValidAISelectionFilter(question)), 4);
}

TEST_F(ChoicesTest, FiltersFindTheirChoiceAmongWhatIsOffered) {
  const auto list = [](std::vector<EntityID> targets) {
    auto step = Make<EntityListTargetInformation>();
    step->validTargets = std::move(targets);
    return step;
  };
  const EntityID a = Place("a", *match->deck).entityID;
  const EntityID b = Place("b", *match->deck).entityID;
  const EntityID c = Place("c", *match->deck).entityID;
  SelectionWithTargetsRequired question;
  // a has no further step, b has one that offers a, and c has two, of which the second offers
  // nothing.
  question.targetMap = {{a, {}}, {b, {list({a})}}, {c, {list({a, b, c}), list({})}}};
  const auto named = [](std::string names) {
    // Looks for the entity's name inside the given letters, so "cb" accepts both b and c.
    return [names](const Entity& entity) { return names.find(entity.name) != std::string::npos; };
  };

  const PlayerSelectionFiltering filtering(*match);
  using namespace CoreAttributes;
  EXPECT_EQ(filtering.ForceSelectionStepOne(question, named("cb")).GetAttributeValue(ForceSelectionStepOne), b);
  EXPECT_EQ(filtering.FilterSelectionStepOne(question, True).GetAttributeValue(FilterSelectionStepOne), a);
  EXPECT_TRUE(filtering.ForceSelectionStepOne(question, named("x")).empty());
  // The only step that offers b or c is the first one of c, and the result is b. Two lines below,
  // step one is narrowed to b, which offers just a, so asking for c there gives no attributes.
  EXPECT_EQ(filtering.ForceSelectionStepTwo(question, True, named("cb")).GetAttributeValue(ForceSelectionStepTwo), b);
  EXPECT_EQ(filtering.FilterSelectionStepTwo(question, True, True).GetAttributeValue(FilterSelectionStepTwo), a);
  EXPECT_TRUE(filtering.FilterSelectionStepTwo(question, named("b"), named("c")).empty());
  EXPECT_TRUE(filtering.ForceSelectionStepOne(IntChoiceRequired(), True).empty());
  EXPECT_TRUE(filtering.ForceSelectionStepTwo(IntChoiceRequired(), True, True).empty());

  CustomChoiceRequired buttons;
  for (const char* key : {"yes", "no", "no"}) buttons.buttons.push_back(Make<LocalizableText>(key));
  // The result is the index of the button. "no" stands at 1 and 2, and the first one counts.
  EXPECT_EQ(filtering.FilterCustomChoice(buttons, "no").GetAttributeValue(FilterIntChoice), 1);
  EXPECT_TRUE(filtering.FilterCustomChoice(buttons, "maybe").empty());
  EXPECT_TRUE(filtering.FilterCustomChoice(question, "no").empty());
}

}  // namespace
}  // namespace card_game
