/*
 * Sends a message and waits for the handlers to set a result, looking once a frame.
 */
#include "client/online/session/session_commands.h"

#include <stdexcept>

namespace client::online {

Steps<Wait> SessionRequest::execute() {
  std::vector<Subscription> listening;
  if (hub) {
    // Listen first, because the answer may arrive while the message is being written.
    for (const auto& [type, handler] : awaited) listening.push_back(hub->Listeners().AddHandler(*type, handler));
    listening.push_back(hub->AddListener<SessionProvider::Disconnected>(
        [this](const SessionProvider::Disconnected& event) { disconnected(event.Reason); }));
    DispatchOffline ? hub->DispatchOfflineMessage(message, /*sanitize=*/true) : hub->Write(message);
  }
  while (hub && result == SessionResponseResult::NONE) co_yield NextFrame{};
  // The loop also ends when the hub is destroyed. No Disconnected can arrive then, so the request
  // records the failure itself, with Logout as the reason.
  if (result == SessionResponseResult::NONE) disconnected(DisconnectReasons::Logout);
}

void SessionRequest::disconnected(DisconnectReasons reason) {
  // Sets a result as well as the error, which ends the wait in execute().
  result = SessionResponseResult::Error;
  error = std::make_exception_ptr(std::runtime_error("Disconnected. Reason: " + EnumUtil::ToString(reason)));
}

}  // namespace client::online
