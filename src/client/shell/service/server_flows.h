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

// The status of a request whose service has no address.
inline constexpr int NoServiceSetUp = 9190;

// Succeeds at once if this address is configured. Otherwise shows the user where to configure it, and fails with
// NoServiceSetUp.
FailablePtr RequireService(const ConfigDefinition<std::string>& address,
                           KavonModalScope scope = KavonModalScope::MenusModals);

// Interrupts the steps after `seconds`, which counts as a failure: see TimedOut(). An exception in them counts as a
// failure, too. Otherwise the status is that of the steps.
FailableDecorator WithTimeLimit(double seconds = ServerPatience);
// Shows a spinner that blocks all input while the steps run. There is no time limit, so only use this for steps that
// have their own, such as entering a match. For all other steps, use WaitingForServer().
FailableDecorator WithServerSpinner();
// Combines WithTimeLimit() and WithServerSpinner().
FailableDecorator WaitingForServer(double seconds = ServerPatience);
inline bool TimedOut(const ErrorInfo& status) { return status.Code == CoreErrors::GENERIC_INTERRUPTION; }

// Shows a message with one button, and completes when the user has closed it.
CommandPtr ShowMessage(const LocalizedString& message, const LocalizedString& title = {},
                       KavonModalScope scope = KavonModalScope::MenusModals);

// Shows `message` if the steps before this fail. If they have timed out, shows instead that the server didn't answer.
// The status is still that of the steps.
FailableDecorator OrShowError(LocalizedString message, KavonModalScope scope = KavonModalScope::MenusModals);

// Returns the message to show after a request that hasn't succeeded. That is `failure` if the request has certainly
// failed, or `unknown` if no answer came and the service may have carried it out.
LocalizedString WhyNot(const ChangeRequest& request, LocalizedString failure,
                       LocalizedString unknown = "online.nobodyknows");

}  // namespace client::shell
