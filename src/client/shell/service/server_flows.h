#pragma once

#include <string>

#include "client/core/settings/configuration.h"
#include "client/online/web/change_request.h"
#include "client/shell/prompts/display_prompt.h"

// What every flow that talks to a service is made of:
//
//   co_yield RequireService(Prefs().LobbyURL)
//            | ThenMaybe(join | WaitingForServer() | OrShowError("lobby.join.failure"))
//            | ThenMaybe(showWaitingRoom());

namespace client::shell {

// In seconds: how long a person is kept waiting for a service.
inline constexpr double ServerPatience = 30;

// The status of a flow whose service has no address.
inline constexpr int NoServiceSetUp = 9190;

// Succeeds at once when the configuration has this address. Otherwise it tells the person so, and where to put one,
// and fails with NoServiceSetUp.
FailablePtr RequireService(const ConfigDefinition<std::string>& address,
                           KavonModalScope scope = KavonModalScope::MenusModals);

// The status is that of the steps. What they throw is a failure, and so is taking longer than `seconds`, which
// interrupts them: see TimedOut().
FailableDecorator WithTimeLimit(double seconds = ServerPatience);
// The spinner that takes all input. By itself it is for steps with time limits of their own, as entering a match is.
FailableDecorator WithServerSpinner();
// Both.
FailableDecorator WaitingForServer(double seconds = ServerPatience);
inline bool TimedOut(const ErrorInfo& status) { return status.Code == CoreErrors::GENERIC_INTERRUPTION; }

// A message with one button. It completes when that has been put away.
CommandPtr ShowMessage(const LocalizedString& message, const LocalizedString& title = {},
                       KavonModalScope scope = KavonModalScope::MenusModals);

// Shows the message when the steps fail, or that the server didn't answer when they have timed out. The failure stays
// the status.
FailableDecorator OrShowError(LocalizedString message, KavonModalScope scope = KavonModalScope::MenusModals);

// What to tell about a request that changes something and has no success to tell of: the failure where that is certain,
// or else that nobody knows.
LocalizedString WhyNot(const ChangeRequest& request, LocalizedString failure,
                       LocalizedString unknown = "online.nobodyknows");

}  // namespace client::shell
