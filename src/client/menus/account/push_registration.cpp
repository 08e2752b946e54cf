#include "client/menus/account/push_registration.h"

#include <fmt/format.h>

#include <memory>
#include <optional>

#include "client/online/account/account_provider.h"
#include "client/online/web/web_request.h"
#include "platform/device/device.h"
#include "runtime/clock.h"

namespace client::menus {

Steps<Wait> RegisterForGCMPushNotificationsCommand::execute() {
  if (notificationURL.empty()) co_return;
  const PlatformTokenPtr signedIn = AccountProvider::Token();

  // The token may come as early as the answer to the question.
  PushMessages& push = *Device::Main().bridge.pushMessages;
  std::string registrationID;
  const Subscription listening = push.OnToken.Listen([&](const std::string& token) { registrationID = token; });
  const auto available = std::make_shared<std::optional<bool>>();
  push.CheckAvailable([available](bool answer) { *available = answer; });

  const double end = Clock::Main().UnscaledTime() + Patience;
  while (*available != true || registrationID.empty()) {
    if (*available == false || Clock::Main().UnscaledTime() > end) co_return;
    co_yield NextFrame{};
  }
  if (AccountProvider::Token() != signedIn) co_return;

  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .address =
          fmt::format("{}registerdevice?deviceType=GCM&deviceID={}&game={}", notificationURL, registrationID, client),
      .headers = AccountProvider::TokenHeader()});
  co_yield request;
  status = request->Status();
}

}  // namespace client::menus
