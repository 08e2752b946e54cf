#pragma once

#include <memory>
#include <utility>

#include "client/menus/account/credentials.h"
#include "foundation/commands/failable.h"
#include "foundation/commands/interruptable_command.h"

namespace client::online {
class AuthenticatePlatformNoSession;
}

namespace client::menus {

// The sign-in proper, which shows nothing: it trades credentials for a token, makes that account the one of this
// program, tells the other services, and remembers the credentials. Only the account service can make it fail. Flows
// use LoginIfNeeded.
class KavonLogin final : public IFailable, public IReceivesInterrupt {
 public:
  explicit KavonLogin(Credentials credentials) : credentials(std::move(credentials)) {}

  ErrorInfo Status() const override { return error; }
  // An answer that comes afterwards signs nobody in.
  void Interrupted() override;

 private:
  Steps<Wait> execute() override;

  const Credentials credentials;
  std::shared_ptr<AuthenticatePlatformNoSession> authentication;
  ErrorInfo error;
};

}  // namespace client::menus
