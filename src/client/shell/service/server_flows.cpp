/*
 * Builds the steps that surround a call to a service: the check for an address, the time limit,
 * the spinner and the message after a failure. Each decorator wraps the steps piped into it, so
 * their order matters. A failure remains one after its message has been closed.
 */
#include "client/shell/service/server_flows.h"

#include <filesystem>
#include <memory>
#include <utility>

#include "platform/device/device.h"

namespace client::shell {
namespace {

// Closing a message is no failure in itself, so the status is set to `error` afterwards. Otherwise
// the steps that depend on success would go on.
FailablePtr failAfter(CommandPtr message, ErrorInfo error) {
  return std::move(message) | Validate([error](const auto&) { return error; });
}

}  // namespace

FailablePtr RequireService(const ConfigDefinition<std::string>& address, KavonModalScope scope) {
  if (!address.Get().empty()) return std::make_shared<FallThroughCommand>(ErrorInfo::NONE);
  const std::filesystem::path file = Device::Main().persistentFolder / "game.cfg";
  const LocalizedString where("online.noservice", {address.Key(), file.string()});
  return failAfter(ShowMessage(where, "online.noservice.title", scope), NoServiceSetUp);
}

FailableDecorator WithTimeLimit(double seconds) {
  return {[seconds](RoutinePtr steps) { return std::move(steps) | WithExceptionHandling() | InterruptAfter(seconds); }};
}

FailableDecorator WithServerSpinner() {
  return WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>(PromptFlavors::WaitingForServer));
}

FailableDecorator WaitingForServer(double seconds) {
  // The limit lies inside the spinner, so running out of time ends the spinner along with the
  // steps.
  return {[seconds](RoutinePtr steps) { return std::move(steps) | WithTimeLimit(seconds) | WithServerSpinner(); }};
}

CommandPtr ShowMessage(const LocalizedString& message, const LocalizedString& title, KavonModalScope scope) {
  return DisplayKavonPrompt(scope, std::make_shared<FlavoredDismissablePrompt>(message, title));
}

FailableDecorator OrShowError(LocalizedString message, KavonModalScope scope) {
  return OrElse([message = std::move(message), scope](const ErrorInfo& error) {
    // Passes on the original error whichever text was shown, so later steps can still check
    // TimedOut().
    return failAfter(ShowMessage(TimedOut(error) ? "disconnect.timeout" : message, {}, scope), error);
  });
}

LocalizedString WhyNot(const ChangeRequest& request, LocalizedString failure, LocalizedString unknown) {
  return request.IsOutcomeUnknown() ? std::move(unknown) : std::move(failure);
}

}  // namespace client::shell
