#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/menus/menus.h"
#include "foundation/commands/failable.h"

namespace client::menus {

// Asks the device for the token that services need to send push messages to it. `token` stays empty if the device has
// no push messages, or takes longer than two minutes.
Steps<Wait> FetchPushToken(std::shared_ptr<std::string> token);

// Registers this device with the notification service, for push messages to the account that is signed in. Fails
// without sending anything if the service has no address, or if the device gets no token for push messages.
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
