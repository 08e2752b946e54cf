/*
 * Registers scripted actions for events of the match. The turn setup waits for one particular turn
 * of one player and runs its whole list once. The other tool keeps a list and picks one entry per
 * event: the event's condition makes the choice, and the action that is registered with it runs
 * the chosen entry.
 */
#include "engine/actions/scenario.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"

namespace engine {
namespace {

class RunOnePerEventAction : public Action {
 public:
  RunOnePerEventAction(std::vector<ActionPtr> actions, Match& match) : Action(match), actions(std::move(actions)) {}

  // Finds the first action that responds to the event, and stores it for execute(). Returns false if there is none.
  bool CanRunEvent(const Context& eventContext) {
    // An action that is no IEventFiredCommand matches every event and is never removed, so entries
    // behind it are not reached.
    const auto first = std::ranges::find_if(actions, [&](const ActionPtr& action) {
      const auto* command = dynamic_cast<const IEventFiredCommand*>(action.get());
      return !command || command->FiredBy(eventContext);
    });
    runnableAction = first == actions.end() ? nullptr : *first;
    return runnableAction != nullptr;
  }

 private:
  Steps<ActionPtr> execute() override {
    // Kept in a local variable because CanRunEvent() overwrites the member if the event fires
    // again while the action runs. The removal below must concern the action that ran.
    const ActionPtr action = runnableAction;
    if (!action) co_return;
    co_yield action;
    const auto* command = dynamic_cast<const IEventFiredCommand*>(action.get());
    if (command && !command->IsRepeatable()) std::erase(actions, action);
  }

  std::vector<ActionPtr> actions;
  ActionPtr runnableAction;
};

}  // namespace

ActionPtr ScenarioTurnSetup(std::vector<ActionPtr> actions, int playerNum, int turn, Match& match) {
  return AsAction(
      [setup = AsAction(std::move(actions), match), playerNum, turn, &match]() -> Steps<ActionPtr> {
        const PlayerEntity* player = &match.GetPlayerByIndex(playerNum);
        // Both conditions must hold when the event fires: its source belongs to the player, and
        // the playmat's turn attribute equals `turn`.
        co_yield WhenOnce(setup, Event("PrePlayerTurn").Where([player, turn, &match](const Context& fired) {
          return fired.source->owningPlayer == player && match.playmat->GetAttributeValue(TCAttributes::OnTurn) == turn;
        }));
      },
      match);
}

ActionPtr RunOnePerEventConditional(std::vector<ActionPtr> actions, std::string event, Match& match) {
  // The condition and the registered action share this one object, since CanRunEvent() leaves its
  // choice there for execute().
  const auto one = Make<RunOnePerEventAction>(std::move(actions), match);
  return When(one, Event(event).Where([one](const Context& fired) { return one->CanRunEvent(fired); }));
}

}  // namespace engine
