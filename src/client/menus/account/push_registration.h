#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/menus/menus.h"
#include "foundation/commands/failable.h"

namespace client::menus {

// Asks the device for the token by which push messages reach it. It stays empty where there are none, or where that
// takes longer than two minutes.
Steps<Wait> FetchPushToken(std::shared_ptr<std::string> token);

// Tells the notification service how to reach this device with push messages, for the account that is signed in. It
// fails, and sends nothing, without an address and on a device that has no such messages or gets no token for them.
class RegisterForGCMPushNotificationsCommand final : public IFailable {
 public:
  RegisterForGCMPushNotificationsCommand(std::string notificationURL, std::string client)
      : notificationURL(std::move(notificationURL)), client(std::move(client)) {}

  ErrorInfo Status() const override;

 private:
  Steps<Wait> execute() override;

  const std::string notificationURL, client;
  ErrorInfo status = CoreErrors::UNEXPECTED_EXCEPTION;
};

}  // namespace client::menus
