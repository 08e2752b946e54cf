/*
 * Checks how an AI choice keeps the best answer it is offered, draws default targets and sends its
 * reply. The fixture asks a question with two entities on offer: one without target lists, and an
 * ability that wants 2 cards of the deck. Tests change that question through `cards` and
 * `question` and then watch what the choices made over `context` do.
 */
#include "engine/ai_choice.h"

#include "engine/actions/message_action.h"
#include "engine/entities/ability.h"
#include "engine/rules_test.h"
#include "foundation/messages/selection_request.h"

namespace card_game {
namespace {

class Blow : public AbilityDefinition {
 public:
  using AbilityDefinition::AbilityDefinition;

  engine::AbilityID GetAbilityID() const override { return {}; }
  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return nullptr; }
};

class AIChoiceTest : public RulesTest {
 protected:
  AIChoiceTest() {
    ability.MoveTo(Place("Abilities", Place("Bear", *match->playmat)));
    for (const Entity* card : match->deck->Children()) cards->validTargets.push_back(card->entityID);
    cards->numberToSelect = 2;
    // The entry without targets goes in first, so a default that simply took the first entity
    // would be caught.
    question->targetMap[EntityID::New()] = {};
    question->targetMap[ability.entityID] = {cards};
  }

  // Both the index and the cast throw when there is no such response, so a wrong kind cannot pass
  // for an empty list.
  static const std::vector<EntityID>& chosen(const AIChoiceSelectionWithTargets& choice) {
    return dynamic_cast<EntityListTargetResponse&>(*choice.response.at(0)).entityList;
  }

  Blow& ability = Create<Blow>(*match, "Blow", match->players[0]);
  std::shared_ptr<EntityListTargetInformation> cards = Make<EntityListTargetInformation>();
  std::shared_ptr<SelectionWithTargetsRequired> question = Make<SelectionWithTargetsRequired>();
  AIChoiceContext context{*match, question};
  EntityID a = match->deck->Children()[0]->entityID;
  EntityID b = match->deck->Children()[1]->entityID;
};

TEST_F(AIChoiceTest, ItsContextTellsWhatWasRanked) {
  context.rankedIntents = {{"Strike", 5}, {"Rest", 1}, {"Strike", 0}};
  EXPECT_EQ(context.ToString(), "[AIChoiceContext fits:Strike=5,Rest=1,Strike=0,]");
  EXPECT_EQ(context.RankedIntentFor("Strike"), &context.rankedIntents[0]);
  EXPECT_EQ(context.RankedIntentFor("Hide"), nullptr);
  EXPECT_TRUE(SimpleAIChoice().IsDefaultChoice());
  EXPECT_FALSE((SimpleAIChoice{a, -1}).IsDefaultChoice());
}

TEST_F(AIChoiceTest, TheFirstOfTheBestTargetsStays) {
  AIChoiceSelectionWithTargets choice(&ability, context, 1);
  const auto offer = [&](int rank, const EntityID& target) {
    choice.UpdateChoice(rank, target);
    return std::pair(choice.rank, choice.FirstResponse());
  };
  // The choice starts at rank 1. Target `a` is taken at rank 0 because there was none, without
  // lowering the rank; afterwards only a higher rank replaces it, so 5 brings in `b` and a second
  // 5 changes nothing.
  EXPECT_EQ(offer(0, a), std::pair(1, a)) << "Any target is better than none";
  EXPECT_EQ(offer(1, b), std::pair(1, a));
  EXPECT_EQ(offer(5, b), std::pair(5, b));
  EXPECT_EQ(offer(5, a), std::pair(5, b));
  choice.UpdateChoice(85);
  EXPECT_EQ(choice.ToString(), "Bear.Blow => <color=green>85</color>  " + a.ToString());

  question = nullptr;
  context.selection = Make<CustomChoiceRequired>();
  EXPECT_THROW(AIChoiceSelectionWithTargets(&ability, context, 1), std::bad_cast);
  AIChoiceCustom button(&ability, context, 1);
  // A button gets no such first chance: 1 against the starting 1 leaves response 0, and 2 brings
  // in 3.
  button.UpdateChoice(1, 3);
  EXPECT_EQ(button.response, 0);
  button.UpdateChoice(2, 3);
  EXPECT_EQ(button.ToString(), "Blow => <color=yellow>2</color> response:3");
}

TEST_F(AIChoiceTest, DefaultTargetsAreDrawnFromTheOffer) {
  AIChoiceSelectionWithTargets choice(&ability, context, 1);
  // The number wanted is held between 0 and the 12 cards of the deck: -1 draws none and 50 draws
  // all. Counting distinct IDs reveals a card that was drawn twice.
  for (const auto& [wanted, drawn] : {std::pair(2, 2u), {0, 0u}, {-1, 0u}, {50, 12u}}) {
    cards->numberToSelect = wanted;
    choice.DefaultTarget();
    const OrderedSet<EntityID> distinct(chosen(choice).begin(), chosen(choice).end());
    EXPECT_EQ(distinct.size(), drawn);
    for (const EntityID& card : distinct) EXPECT_THAT(cards->validTargets, testing::Contains(card));
  }
  AIChoiceSelectionWithTargetsAndSubtargets pair(nullptr, context, 1);
  pair.DefaultTarget();
  EXPECT_EQ(pair.chosen, ability.entityID) << "The first entity on offer has no targets";

  question->targetMap.clear();
  // With nothing on offer, there is still a response 0, which holds an empty list.
  choice.DefaultTarget();
  EXPECT_THAT(chosen(choice), IsEmpty());
  AIChoiceSelectionWithTargetsCustomChoice button(&ability, context, 1);
  button.DefaultTarget();
  EXPECT_TRUE(button.response.at(0)->Equals(IntTargetResponse(0)));
}

TEST_F(AIChoiceTest, AChoiceAnswersOnce) {
  Value answer;
  // The rule stands behind the question, so it reads the answer only after the choice below has
  // sent it.
  Run(AsAction({SendTo(question, *match->players[0]), Rule([&](Context) { answer = match->GetLastResponse(); })},
               *match));
  AIChoiceSelectionWithTargets choice(&ability, context, 1);
  choice.AddTarget(b);
  choice.AddTarget(a);
  choice.SendResponse();
  // A repeated call must leave no error behind.
  choice.SendResponse();
  const auto selection = answer.AsObject<SelectionWithTargets>()->selection;
  EXPECT_EQ(selection->entityID, ability.entityID);
  EXPECT_THAT(dynamic_cast<EntityListTargetResponse&>(*selection->targetResponses.at(0)).entityList, ElementsAre(b, a));
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace card_game
