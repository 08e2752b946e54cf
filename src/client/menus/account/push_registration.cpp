/*
 * Gets a push token from the device and registers it for the account that is signed in. The
 * command waits for FetchPushToken(), which hands over its result through a shared string, and
 * sends the web request only if that string was filled.
 */
#include "client/menus/account/push_registration.h"

#include <fmt/format.h>

#include <memory>
#include <optional>
#include <stdexcept>

#include "client/online/account/account_provider.h"
#include "client/online/web/web_request.h"
#include "platform/device/device.h"
#include "runtime/clock.h"

namespace client::menus {

Steps<Wait> FetchPushToken(std::shared_ptr<std::string> token) {
  constexpr double patience = 120;
  // Listens before it asks, because the token may arrive as early as the answer.
  PushMessages& push = *Device::Main().bridge.pushMessages;
  std::string given;
  const Subscription listening = push.OnToken.Listen([&](const std::string& each) { given = each; });
  // Shared with the callback, because the answer may come after this routine has given up and its
  // locals are gone.
  const auto available = std::make_shared<std::optional<bool>>();
  push.CheckAvailable([available](bool answer) { *available = answer; });

  const double end = Clock::Main().UnscaledTime() + patience;
  // An empty optional means no answer yet. A token that comes first is kept until the answer is
  // true, while false ends the wait at once.
  while (*available != true || given.empty()) {
    if (*available == false || Clock::Main().UnscaledTime() > end) co_return;
    co_yield NextFrame{};
  }
  *token = given;
}

ErrorInfo RegisterForGCMPushNotificationsCommand::Status() const {
  if (!Completed()) throw std::logic_error("Command not completed");
  return status;
}

Steps<Wait> RegisterForGCMPushNotificationsCommand::execute() {
  if (notificationURL.empty()) co_return;
  // The wait for the token can take two minutes. If the sign-in number has changed by then, the
  // device isn't registered, as the header would belong to another sign-in.
  const std::uint64_t signIn = AccountProvider::Find().SignInNumber();
  const auto registrationID = std::make_shared<std::string>();
  co_yield Each(FetchPushToken(registrationID));
  if (registrationID->empty() || AccountProvider::Find().SignInNumber() != signIn) co_return;

  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .address =
          fmt::format("{}registerdevice?deviceType=GCM&deviceID={}&game={}", notificationURL, *registrationID, client),
      .headers = AccountProvider::TokenHeader()});
  co_yield request;
  status = request->Status();
}

}  // namespace client::menus
