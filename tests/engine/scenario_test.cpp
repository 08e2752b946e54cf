/*
 * Checks actions that wait for named events: the setup of one turn, lists from which an event runs
 * one action, and tutorial scripts that remember what they have told. A test first runs the
 * script, which makes it listen, and then fires events and reads `notes` or the tutorial messages.
 * The source of an event decides whether a script responds, and is also the entity on which the
 * reaction runs. A lesson keeps its memory in an attribute of the playmat, so it can be carried
 * over to a new match.
 */
#include "engine/actions/scenario.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/messages/messages.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "engine/tutorial/tutorial_script.h"
#include "foundation/attributes/core_attributes.h"

namespace card_game {
namespace {

class ScenarioActionsTest : public RulesTest {
 protected:
  void Fire(std::string event, Entity& source) { Run(WithContext(FireEvent(std::move(event), *match), source)); }
  // Without a source the event comes from the playmat, which appears in the notes as "Table".
  void Fire(std::string event) { Fire(std::move(event), *match->playmat); }
};

TEST_F(ScenarioActionsTest, ATurnIsSetUpOnceWhenItsPlayerBeginsIt) {
  CardPlayer& player = *match->players[1];
  Run(ScenarioTurnSetup({Note("a"), Note("b")}, 1, 3, *match));
  Fire("PrePlayerTurn", player);
  match->playmat->SetAttribute(TCAttributes::OnTurn, 3);
  // The turn is right now, but this is player 0 and the setup is meant for player 1.
  Fire("PrePlayerTurn", *match->players[0]);
  EXPECT_THAT(notes, IsEmpty());
  // An event from the player's hand counts as the player's own, so the setup runs here, on the
  // hand. The event after it finds the setup used up.
  Fire("PrePlayerTurn", *player.hand);
  Fire("PrePlayerTurn", player);
  EXPECT_THAT(notes, ElementsAre("a@Hand", "b@Hand"));
}

// Responds to the events of one entity, or of any if `entity` is null; only once, unless it is repeatable.
class Command : public Action, public IEventFiredCommand {
 public:
  // The base class is initialised first and reads action->match while the parameter is still
  // whole; the last initialiser then moves it away.
  Command(Entity* entity, bool repeatable, ActionPtr action)
      : Action(action->match), entity(entity), repeatable(repeatable), action(std::move(action)) {}

  bool FiredBy(const Context& eventContext) const override { return !entity || eventContext.source == entity; }
  bool IsRepeatable() const override { return repeatable; }

 private:
  Steps<ActionPtr> execute() override { co_yield action; }

  Entity* entity;
  bool repeatable;
  ActionPtr action;
};

TEST_F(ScenarioActionsTest, EachEventRunsTheFirstActionThatResponds) {
  Entity& deck = *match->deck;
  Run(RunOnePerEventConditional({Make<Command>(&deck, false, Note("deck")), Make<Command>(nullptr, false, Note("any"))},
                                "Drawn", *match));
  Run(RunOnePerEventConditional({Note("plain"), Note("never")}, "Played", *match));
  Run(RunOnePerEventConditional({Make<Command>(nullptr, true, Note("again")), Note("never")}, "Played", *match));
  Run(RunOnePerEventConditional({}, "Played", *match));
  // The table isn't the deck, so the first command declines and "any" responds. The second event
  // finds "any" used up and runs nothing. The third comes from the deck and runs "deck", after
  // which the fourth finds both gone.
  Fire("Drawn");
  Fire("Drawn");
  Fire("Drawn", deck);
  Fire("Drawn", deck);
  EXPECT_THAT(notes, ElementsAre("any@Table", "deck@Deck"));
  notes.clear();
  Fire("Played");
  Fire("Played");
  // The scripts for "Played" work side by side, so each event gets one action from each. A plain
  // action responds to any event and can be repeated, as can "again", so "never" doesn't get its
  // turn. The empty list does nothing.
  EXPECT_THAT(notes, ElementsAre("plain@Table", "again@Table", "plain@Table", "again@Table"));
}

// A lesson with each kind of reaction. The number of a step is its TutorialID.
ActionPtr lesson(Match& match, ActionPtr action) {
  const auto step = [&](int id) -> ActionPtr {
    TutorialAction record;
    record.SetAttribute(CoreAttributes::TutorialID, id);
    return Make<EmitTutorialEvent>(std::vector{record}, match);
  };
  const Event playedFromHand = Event("Played").Where([](const Context& fired) { return fired.source->name == "Hand"; });
  // The numbers from 1000 on are what the playmat remembers. The When around step 3 has none, so
  // it leaves no trace there.
  return AsAction({TutorialScript::When(1000, "Drawn", AsAction({step(1), step(2)}, match)), When(step(3), "Drawn"),
                   TutorialScript::WhenOnce(1001, "Drawn", step(4)),
                   TutorialScript::WhenOnce(1002, playedFromHand, std::move(action))},
                  match);
}

TEST_F(ScenarioActionsTest, ALessonTellsNothingTwiceWhenItIsResumed) {
  const auto told = [this] {
    std::vector<int> steps;
    for (const auto& event : match->Sent<TutorialEvent>()) {
      EXPECT_EQ(event->tutorialActions.size(), 1u);
      steps.push_back(event->tutorialActions[0]->GetAttributeValue(CoreAttributes::TutorialID, 0));
    }
    // Clearing makes each call report just the steps told since the one before.
    match->sent.clear();
    return steps;
  };
  const auto haveRun = [this] { return match->playmat->GetAttributeValue(CoreAttributes::TutorialEventTriggers, {}); };

  Run(lesson(*match, Note("played")));
  Fire("Drawn");
  EXPECT_THAT(told(), ElementsAre(1, 2, 3, 4));
  Fire("Drawn");
  EXPECT_THAT(told(), ElementsAre(1, 2, 3));
  // 1000 is noted at each of its two runs and 1001 once. Step 3 was told twice and doesn't appear.
  EXPECT_THAT(haveRun(), ElementsAre(1000, 1001, 1000));

  const std::vector<int> saved = haveRun();
  match = NewGame(2, 2);
  // The saved list is in place before the lesson runs. With it 1000 and 1001 keep silent, even
  // though 1000 could repeat within the first match, and step 3 alone is told again.
  match->playmat->SetAttribute(CoreAttributes::TutorialEventTriggers, saved);
  Run(lesson(*match, Note("played")));
  Fire("Drawn");
  EXPECT_THAT(told(), ElementsAre(3));
  // This comes from the playmat and fails the condition on the source's name, so 1002 isn't used
  // up and can still respond to the hand.
  Fire("Played");
  EXPECT_THAT(notes, IsEmpty());
  Fire("Played", *match->players[0]->hand);
  EXPECT_THAT(notes, ElementsAre("played@Hand"));
  EXPECT_THAT(haveRun(), ElementsAre(1000, 1001, 1000, 1002));
}

TEST_F(ScenarioActionsTest, AStepCanBeMeantForOnePlayer) {
  const CardPlayer& player = *match->players[1];
  // Two blank records are enough, as the test looks at their number and at who receives them.
  Run(Make<EmitTutorialEvent>(std::vector<TutorialAction>(2), *match, match->players[1]));
  ASSERT_EQ(match->sent.size(), 1u);
  EXPECT_EQ(match->sent[0].first, player.accountID);
  EXPECT_EQ(match->Sent<TutorialEvent>()[0]->tutorialActions.size(), 2u);
}

}  // namespace
}  // namespace card_game
