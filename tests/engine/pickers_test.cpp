/*
 * Checks how pickers find the targets of an action, by asking a player or on their own. A picker
 * that asks sends its question while it runs; the test then writes an answer with the question's
 * counter to the match, and the action runs once for each target. An answer that doesn't fit the
 * question, or names something that wasn't offered, leaves `succeeded` false and runs nothing. The
 * tests look at both ends: the questions in `match->sent` and `match->lastSelectionMessage`, and
 * the runs in `notes`. So Ask and Run must come before an answer.
 */
#include "engine/actions/cost_action.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/pickers/selected_ability.h"
#include "engine/pickers/target_response_queue.h"
#include "engine/rules_test.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

namespace card_game {
namespace {

using CardGameAttributes::CardValue;

// Sets up a pile of three cards and helpers that question the first player and answer for them. A
// and C have a CardValue of 1 and B has none, so a filter on that attribute leaves out the card in
// the middle.
class PickersTest : public RulesTest {
 protected:
  PickersTest() {
    a.SetAttribute(CardValue, 1);
    c.SetAttribute(CardValue, 1);
  }

  // Notes down what a picker found, and when that is undone.
  class Chosen : public Action {
   public:
    Chosen(std::vector<std::string>& notes, Match& match) : Action(match), notes(notes) {}

   private:
    // A target that isn't an entity is noted as its text; the number of a pressed button, for
    // example, becomes "1".
    static std::string nameOf(const Context& context) {
      const auto* entity = context.TargetAs<Entity>();
      return entity ? entity->name : context.target.ToString();
    }
    Steps<ActionPtr> execute() override {
      notes.push_back(nameOf(*context));
      co_return;
    }
    // The name comes from the context that is handed in, which tells which run is taken back, and
    // not from the member `context`.
    Steps<ActionPtr> undo(Context undone) override {
      notes.push_back("undo " + nameOf(undone));
      co_return;
    }

    std::vector<std::string>& notes;
  };

  // Puts a question to the first player.
  template <class Picker>
  std::shared_ptr<Picker> Ask(std::shared_ptr<Picker> pick) {
    // This sets the player and the prompt. The message is put together during Run, so a test that
    // needs more settings makes them before that.
    pick->Ask(player, "Choose!");
    Run(Targeting(Make<Chosen>(notes, *match), pick));
    return pick;
  }
  // The last question, which must be of this class.
  template <class Question>
  Question& Asked() {
    // The cast is to a reference, so a question of another class throws std::bad_cast and the test
    // fails at once.
    return dynamic_cast<Question&>(*match->lastSelectionMessage);
  }
  // Answers the last question.
  void Choose(std::vector<EntityID> entities) {
    // The answer is given under the player's own entity, because that is the key under which
    // SelectedFrom offers its cards.
    match->Write(Make<SelectionWithTargets>(*match->lastSelectionMessage, player.entityID,
                                            TargetResponses{Make<EntityListTargetResponse>(std::move(entities))}));
  }
  void Press(int button) {
    // The button is a position in the question's list, counted from 0. The counter ties the press
    // to the last question, so one must have been asked before.
    match->Write(Make<GameCustomChoice>(match->gameID, button, match->lastSelectionMessage->counter));
  }

  PlayerEntity& player = *match->players[0];
  // Members are initialised in this order: the pile must exist before cards are placed in it, and
  // the pickers meet the cards in the order A, B, C.
  Entity& pile = Create<Entity>(*match, "pile");
  Entity& a = Place("A", pile);
  Entity& b = Place("B", pile);
  Entity& c = Place("C", pile);
};

TEST_F(PickersTest, APlayerChoosesFromTheEntitiesThatFit) {
  auto pick = Make<SelectedFrom>(pile, *match);
  pick->propertiesPhrases = {HasAttribute(CardValue, 1)};
  pick->max = 2;
  Ask(pick);
  Thread().Run();
  ASSERT_EQ(match->Sent<SelectionMessage>().size(), 1u) << "A run before the answer asks nothing";
  const auto& question = Asked<SelectionWithTargetsRequired>();
  // The only key of the target map is the player, which is no choice in itself. Where abilities
  // are offered, the key is the first thing to choose, and this flag is false.
  EXPECT_TRUE(question.ignoreFirst);
  EXPECT_EQ(question.targetType, "");
  EXPECT_EQ(question.sourceID, player.entityID);
  EXPECT_EQ(question.prompt->id, "Choose!");
  const auto& [offering, steps] = *question.targetMap.begin();
  EXPECT_EQ(offering, player.entityID);
  const auto& step = dynamic_cast<const EntityListTargetInformation&>(*steps.at(0));
  EXPECT_THAT(step.validTargets, ElementsAre(a.entityID, c.entityID));
  EXPECT_EQ(step.GetKind(), "EntityListTargetInformation");

  Choose({c.entityID, a.entityID});
  EXPECT_TRUE(pick->succeeded);
  // The end of the question is told once, although two targets were chosen.
  EXPECT_EQ(match->Sent<SelectionFinished>().size(), 1u);
  Run(pick->Undo(Context(player)));
  // The action runs in the order of the answer, C before A, and the undo goes through the same
  // targets backwards.
  EXPECT_THAT(notes, ElementsAre("C", "A", "undo A", "undo C"));
}

TEST_F(PickersTest, AnAnswerWithoutATargetRunsNothing) {
  // Reads the last question anew at each call, since the loop below asks a new one in each round
  // and the answer must carry that one's counter.
  const auto& request = [this]() -> const SelectionMessage& { return *match->lastSelectionMessage; };
  // Four answers that match the open question but give it no card: no offering chosen, no response
  // at all, a number in place of a list, and a button press. All are taken as a pass, without an
  // error.
  const std::vector<std::function<Value()>> answers = {
      [&] { return Make<SelectionWithTargets>(request(), EntityID(), TargetResponses{}); },
      [&] { return Make<SelectionWithTargets>(request(), player.entityID, TargetResponses{}); },
      [&] {
        return Make<SelectionWithTargets>(request(), player.entityID, TargetResponses{Make<IntTargetResponse>(1)});
      },
      [&] { return Make<GameCustomChoice>(GameID(), 0, request().counter); },
  };
  for (const auto& answer : answers) {
    const auto pick = Ask(Make<SelectedFrom>(pile, *match));
    match->Write(answer());
    EXPECT_FALSE(pick->succeeded);
  }
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_THAT(errors, IsEmpty());

  const auto pick = Ask(Make<SelectedFrom>(pile, *match));
  // One known card doesn't save the answer: a single unknown entity drops the whole of it, and
  // unlike the passes above this is logged.
  Choose({a.entityID, EntityID::New()});
  EXPECT_FALSE(pick->succeeded);
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_THAT(errors, ElementsAre(testing::StartsWith("An answer names an entity that the match doesn't have")));
}

// If a forced choice has only one possible outcome, no question is sent to anybody, and no counter is used up.
TEST_F(PickersTest, AChoiceWithoutAlternativesMakesItself) {
  struct Case {
    std::size_t candidates;
    int max, min;
    bool autoSelect, forced, asks;
  };
  // Two cards for one place leave a choice, and so do two cards of which one may be enough. If
  // both must be taken there is none, nor is there with an empty pile. The last two rows repeat
  // the first with `forced` or `autoSelect` switched off, and either change alone brings the
  // question back.
  for (const Case& each : std::vector<Case>{{1, 1, -1, true, true, false},
                                            {2, 1, -1, true, true, true},
                                            {2, 3, 2, true, true, false},
                                            {2, 3, 1, true, true, true},
                                            {0, 1, -1, true, true, false},
                                            {1, 1, -1, true, false, true},
                                            {1, 1, -1, false, true, true}}) {
    SCOPED_TRACE(testing::Message() << each.candidates << " for " << each.min << " to " << each.max);
    // The match is shared by all rows, so what the last row sent must go before the messages are
    // counted.
    match->sent.clear();
    notes.clear();
    std::vector<Entity*> candidates = pile.Children();
    // No row has more than two candidates and the pile has three, so this cuts the list and never
    // pads it with null pointers.
    candidates.resize(each.candidates);
    auto pick = Make<SelectedFrom>(candidates, *match);
    pick->max = each.max;
    pick->min = each.min;
    pick->autoSelect = each.autoSelect;
    pick->forced = each.forced;
    Ask(pick);
    EXPECT_EQ(match->sent.size(), each.asks ? 1u : 0u);
    EXPECT_EQ(pick->selectionCounter.has_value(), each.asks);
    if (!each.asks) {
      EXPECT_EQ(pick->targets, candidates);
      // With no candidates there is neither a question nor a success: the choice is made, but it
      // is empty.
      EXPECT_EQ(pick->succeeded, !candidates.empty());
    }
  }
}

TEST_F(PickersTest, EntitiesCanHaveWeights) {
  auto pick = Make<KnapsackSelectedFrom>(OrderedMap<Entity*, int>{{&b, 3}, {&a, 1}}, 9,
                                         KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan, *match);
  // This name turns up twice, as the kind of the step and as the target type of the question. The
  // picker in the first test, which leaves it unset, reports the class name and an empty type.
  pick->kind = "Damage";
  Ask(pick);
  const auto& question = Asked<SelectionWithTargetsRequired>();
  const auto& step = dynamic_cast<KnapsackEntityListTargetInformation&>(*question.targetMap.begin()->second.at(0));
  EXPECT_EQ(step.validTargets, (OrderedMap<EntityID, int>{{b.entityID, 3}, {a.entityID, 1}}));
  EXPECT_EQ(step.targetWeight, 9);
  EXPECT_EQ(step.GetKind(), "Damage");
  EXPECT_EQ(question.targetType, "Damage");
  // B weighs 3, which is within the limit of 9. The answer stands although A would fit as well,
  // with 3 + 1 = 4.
  Choose({b.entityID});
  EXPECT_THAT(notes, ElementsAre("B"));
}

TEST_F(PickersTest, SomePickersAskNobody) {
  // Runs a picker without any action behind it, so that the run does no more than fill `targets`.
  // Success means that at least one was found.
  const auto take = [this](std::shared_ptr<TakeFrom> pick, std::vector<PropertiesPhrase> phrases = {}) {
    pick->propertiesPhrases = std::move(phrases);
    Run(pick);
    EXPECT_EQ(pick->succeeded, !pick->targets.empty());
    return pick->targets;
  };
  EXPECT_THAT(take(Make<AllFrom>(pile, *match)), ElementsAre(&a, &b, &c));
  // A has no children, so there is nothing to take from it.
  EXPECT_THAT(take(Make<AllFrom>(a, *match)), IsEmpty());
  // Without a value the phrase fits the entities that lack the attribute, which leaves B alone.
  EXPECT_THAT(take(Make<SingleFrom>(pile, *match), {HasAttribute(CardValue, std::nullopt)}), ElementsAre(&b));
  // The number limits how many are taken, counted from the start of the pile.
  EXPECT_THAT(take(Make<TakeFrom>(2, pile, *match)), ElementsAre(&a, &b));
  EXPECT_THAT(take(Make<TakeFrom>(0, pile, *match)), IsEmpty());

  // A fixed list of targets is used as it stands, C before A, and not sorted into the order of the
  // pile.
  Run(Targeting(Make<Chosen>(notes, *match), std::vector{&c, &a}));
  EXPECT_THAT(notes, ElementsAre("C", "A"));
  EXPECT_THAT(match->sent, IsEmpty());
}

TEST_F(PickersTest, AButtonAnswersByItsPlace) {
  const auto ask = [this] {
    return Ask(
        Make<SelectedCustomChoice>(std::vector{Make<LocalizableText>("yes"), Make<LocalizableText>("no")}, *match));
  };
  // The same kind of answer as a plain map instead of a typed message. It needs the counter too,
  // and the button lies under "value" and then "selection".
  const auto inAMap = [this](Value selection) {
    return Value::Map{{"name", "Choice"},
                      {"counter", match->lastSelectionMessage->counter},
                      {"value", Value::Map{{"selection", std::move(selection)}}}};
  };
  ask();
  Press(1);
  ask();
  // No button has this place, yet it counts as an answer: the action runs with -1 as its target.
  Press(-1);
  ask();
  match->Write(inAMap(0));
  EXPECT_THAT(notes, ElementsAre("1", "-1", "0"));
  EXPECT_EQ(match->Sent<SelectionFinished>().size(), 3u);

  auto pick = ask();
  // Text isn't taken for a number, so "0" doesn't press the first button. It is a pass, and
  // nothing is logged.
  match->Write(inAMap("0"));
  EXPECT_FALSE(pick->succeeded);
  EXPECT_THAT(errors, IsEmpty());
  pick = ask();
  // With two buttons the last place is 1, so 2 is out of range; this one is logged as an error.
  Press(2);
  EXPECT_FALSE(pick->succeeded);
  EXPECT_EQ(errors.size(), 1u);
  EXPECT_EQ(notes.size(), 3u);
}

TEST_F(PickersTest, AButtonCanBeDescribedByAttributes) {
  // The button is described by A's attributes, hence the 1 that is expected of it below. The 7 set
  // through Has describes the question itself, so the two must not be mixed up.
  auto pick = Make<ArchetypeCustomChoice>(ArchetypeCustomChoice::Buttons{a.SerializeAttributes()}, *match);
  pick->forced = false;
  pick->source = b.entityID;
  pick->Has(CardValue, 7);
  Ask(pick);
  const auto& question = Asked<ArchetypeCustomChoiceRequired>();
  EXPECT_EQ(question.forced, false);
  EXPECT_EQ(question.sourceEntity, b.entityID);
  EXPECT_EQ(question.attributes->GetAttributeValue(CardValue), 7);
  EXPECT_EQ(question.buttons.at(0)->GetAttributeValue(CardValue), 1);
  Press(0);
  EXPECT_THAT(notes, ElementsAre("0"));
}

// Asks for a card and then for a number. Targets() also sets a parameter of the context, which must still be there
// after the choice.
class Swap : public AbilityDefinition {
 public:
  using AbilityDefinition::AbilityDefinition;

  // Targets() reads this when the ability is offered, so a test must fill it before it runs the
  // picker.
  std::vector<EntityID> cards;

  engine::AbilityID GetAbilityID() const override { return {}; }
  std::vector<std::shared_ptr<TargetInformation>> Targets(Context& context) override {
    context.parameters["asked"] = name;
    // The answers are expected in the order of the returned list: first the card, then the number.
    const auto card = Make<EntityListTargetInformation>();
    card->validTargets = cards;
    return {card, Make<XTargetInformation>()};
  }
  std::shared_ptr<CostAction> Cost(const Context&) override { return Make<NoCostAction>(match); }
  Steps<ActionPtr> Action(Context) override { co_return; }
};

// Asks for nothing, and is offered all the same: the test below finds an entry for it beside
// Swap's.
class Rest : public Swap {
 public:
  using Swap::Swap;

  std::vector<std::shared_ptr<TargetInformation>> Targets(Context&) override { return {}; }
};

TEST_F(PickersTest, AnAbilityIsChosenWithAllThatItAsksFor) {
  auto& swap = Create<Swap>(*match, "Swap", &player);
  swap.cards = {a.entityID, b.entityID};
  auto& rest = Create<Rest>(*match, "Rest", &player);
  // Stays empty until the action runs, so it shows both that the ability was chosen and with which
  // context.
  std::optional<Context> run;
  auto pick = Make<SelectedAbility>(std::vector<AbilityDefinition*>{&swap, &rest}, *match);
  pick->Ask(player, "Choose!");
  // These parameters reach the question as its selectionParams. Setting them after Ask is early
  // enough, as the question isn't built before Run.
  pick->parameters["level"] = 2;
  Run(Targeting(Rule([&](Context context) { run = std::move(context); }), pick));
  const auto& question = Asked<SelectionWithTargetsRequired>();
  EXPECT_FALSE(question.ignoreFirst);
  EXPECT_EQ(question.selectionParams.at("level"), Value(2));
  ASSERT_EQ(question.targetMap.size(), 2u);
  EXPECT_EQ(question.targetMap.at(swap.entityID).size(), 2u);
  EXPECT_EQ(question.targetMap.begin()[1].first, rest.entityID);

  // The answer names the ability that was chosen and gives one response for each of its two steps,
  // in their order.
  match->Write(Make<SelectionWithTargets>(
      question, swap.entityID,
      TargetResponses{Make<EntityListTargetResponse>(std::vector{b.entityID}), Make<IntTargetResponse>(3)}));
  ASSERT_TRUE(run);
  EXPECT_EQ(run->GetFirstSelection(*match), &swap);
  EXPECT_EQ(run->parameters.at("asked"), Value("Swap"));

  // The ability then takes the answers one by one. All copies of its context share them.
  const Context ability =
      run->WithTarget(TargetResponseQueue(run->GetTarget<EntityIDTargetResponses>().targetResponses));
  EXPECT_THAT(ability.GetTarget<TargetResponseQueue>().Dequeue<EntityListTargetResponse>()->entityList,
              ElementsAre(b.entityID));
  // This is taken from a copy made after the first Dequeue, and the card is gone from it too, so
  // the number is next.
  auto& left = Context(ability).GetTarget<TargetResponseQueue>();
  EXPECT_EQ(left.Peek<IntTargetResponse>()->amount, 3);
  EXPECT_EQ(left.Dequeue<EntityListTargetResponse>(), nullptr) << "It is a number, and gone now";
  EXPECT_FALSE(left.HasNext());
  // Null again, but for another reason: the call before took the number off in spite of the wrong
  // type, and now the queue is empty.
  EXPECT_EQ(left.Dequeue<IntTargetResponse>(), nullptr);
}

TEST_F(PickersTest, AnAbilityOrTargetThatWasNotOfferedIsAPass) {
  auto& swap = Create<Swap>(*match, "Swap", &player);
  auto& rest = Create<Rest>(*match, "Rest", &player);
  swap.cards = {a.entityID};
  // Swap is the only ability on offer and A its only card. The pairs fail in turn on an ability
  // that wasn't offered, on the wrong card for the right ability, and on an entity that is no
  // ability.
  for (const auto& [ability, card] : {std::pair<Entity*, Entity*>{&rest, &a}, {&swap, &b}, {&a, &a}}) {
    auto pick = Make<SelectedAbility>(std::vector{&swap}, *match);
    pick->Ask(player, "Choose!");
    Run(pick);
    match->Write(
        Make<SelectionWithTargets>(Asked<SelectionWithTargetsRequired>(), ability->entityID,
                                   TargetResponses{Make<EntityListTargetResponse>(std::vector{card->entityID})}));
    EXPECT_FALSE(pick->succeeded) << ability->name << " " << card->name;
    // The exchange empties the list for the next round, so each of the three answers must log
    // exactly one error of its own.
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre(testing::HasSubstr("wasn't offered")));
  }
}

}  // namespace
}  // namespace card_game
