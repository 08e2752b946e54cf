/*
 * Plays the responses that suit what the player is doing. Two commands carry installs and removals
 * into ClientEventResponses, which files each response under its handle. Whenever a selection node
 * is entered, the service responds to a QuestionTrigger and, if advancing would end the turn, to a
 * PreDrawSelectionTrigger. ClientTrigger::Matches settles the general events itself and leaves the
 * others to the trigger's own matches.
 */
#include "framework/match/guide/client_triggers.h"

#include <algorithm>

#include "client/match/nodes/selection.h"
#include "client/match/pump/command_tables.h"
#include "client/match/selection/responder.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/match/cutscenes/pieces.h"

namespace framework::match {
namespace {

class InstallEventResponseCommand final : public Command {
 public:
  explicit InstallEventResponseCommand(const InstallEventResponse& message) : response(message.eventResponse) {}

 private:
  Steps<Wait> execute() override {
    // Install reads the handle of the response, so a null one must not get through. Without the
    // service, the message has no effect.
    if (auto* responses = Finder::TryFind<ClientEventResponses>(); responses && response) responses->Install(response);
    co_return;
  }

  const std::shared_ptr<const ClientEventResponse> response;
};

class UninstallEventResponseCommand final : public Command {
 public:
  explicit UninstallEventResponseCommand(const UninstallEventResponse& message) : handle(message.handle) {}

 private:
  Steps<Wait> execute() override {
    if (auto* responses = Finder::TryFind<ClientEventResponses>()) responses->Uninstall(handle);
    co_return;
  }

  const ClientEventResponseID handle;
};

// Takes the actions by value, because the coroutine can run on after Respond has returned.
Steps<Wait> play(std::vector<std::shared_ptr<ClientAction>> actions) {
  MessageCommands commands;
  for (const auto& action : actions) co_yield commands.Create(action);
}

}  // namespace

bool PileHolds::Satisfied() const {
  const EntityComponent* pile = PieceAt(path);
  // A missing pile fails even with a count of 0. The sizes are compared by value: with a plain >=,
  // a count of -1 would turn into a huge unsigned number.
  return pile && std::cmp_greater_equal(pile->Children().size(), count);
}

bool StateCheckEvent::Allowed() const {
  // An empty list allows the event, but a null check in it forbids it.
  return std::ranges::all_of(StateChecks, [](const auto& check) { return check && check->Satisfied(); });
}

bool ClientTrigger::Matches(const ClientEvent& event) const {
  if (dynamic_cast<const AnyClientEvent*>(&event)) return true;
  if (dynamic_cast<const NeverClientEvent*>(&event)) return false;
  // The recursion allows nested alternatives, and still tests the conditions of a StateCheckEvent
  // among them. An empty list matches nothing.
  if (const auto* either = dynamic_cast<const OrClientEvent*>(&event))
    return std::ranges::any_of(either->Subevents, [this](const auto& each) { return each && Matches(*each); });
  const auto* checks = dynamic_cast<const StateCheckEvent*>(&event);
  return matches(event) && (!checks || checks->Allowed());
}

bool CustomChoiceTrigger::matches(const ClientEvent& event) const {
  const auto* awaited = dynamic_cast<const CustomChoiceSelected*>(&event);
  return awaited && awaited->Key == key && awaited->Choice == choice;
}

bool PreDrawSelectionTrigger::matches(const ClientEvent& event) const {
  return dynamic_cast<const PreDrawSelection*>(&event);
}

bool QuestionTrigger::matches(const ClientEvent& event) const { return dynamic_cast<const StateCheckEvent*>(&event); }

void ClientEventResponses::Install(std::shared_ptr<const ClientEventResponse> response) {
  // The handle is read before the assignment empties `response`, as std::move is only a cast. An
  // earlier response with this handle is replaced.
  responses[response->handle] = std::move(response);
}

void ClientEventResponses::onStart() {
  steps = Selection::Get().NodeEntered.Listen([this](SelectionNode&) {
    Respond(QuestionTrigger());
    if (KavonSelectionResponder::Get().AdvanceWouldEndTurn()) Respond(PreDrawSelectionTrigger());
  });
}

void ClientEventResponses::Respond(const ClientTrigger& trigger) {
  // Collected before anything is played, because an action may install or uninstall a response and
  // so change the map. The order is that of the handles, not of installation.
  std::vector<std::shared_ptr<ClientAction>> actions;
  for (const auto& [handle, response] : responses)
    if (response->event && trigger.Matches(*response->event))
      actions.insert(actions.end(), response->action.begin(), response->action.end());
  if (!actions.empty()) Execute(play(std::move(actions)));
}

// clang-format off
DESCRIBE(AnyClientEvent, ClientEvent)
DESCRIBE(NeverClientEvent, ClientEvent)
DESCRIBE(OrClientEvent, ClientEvent,
         MEMBER(Subevents, "subevents"))
DESCRIBE_AS(ClassKind::Hinted, ConditionalState, void)
DESCRIBE(PileHolds, ConditionalState,
         MEMBER(path, "path"),
         MEMBER(count, "count"))
DESCRIBE(StateCheckEvent, ClientEvent,
         MEMBER(StateChecks, "stateChecks"))
DESCRIBE(CustomChoiceSelected, ClientEvent,
         MEMBER(Key, "key"),
         MEMBER(Choice, "choice"))
DESCRIBE(PreDrawSelection, ClientEvent)
// clang-format on
DESCRIBE_RECORD(ClientEventResponses, void)

void RegisterClientTriggers() {
  classes::Register<AnyClientEvent, NeverClientEvent, OrClientEvent, ConditionalState, PileHolds, StateCheckEvent,
                    CustomChoiceSelected, PreDrawSelection>();
  // With these, the actions of a response can themselves install or uninstall responses.
  MessageCommands::Register<InstallEventResponse, InstallEventResponseCommand>();
  MessageCommands::Register<UninstallEventResponse, UninstallEventResponseCommand>();
}

}  // namespace framework::match
