#pragma once

#include <utility>

#include "client/menus/account/credentials.h"
#include "foundation/commands/failable.h"

namespace client::menus {

// The sign-in proper, which shows nothing: it trades credentials for a token, makes that account the one of this
// program, tells the other services, and remembers the credentials. Only the account service can make it fail. An
// answer that comes after an interruption signs nobody in. Flows use LoginIfNeeded.
class KavonLogin final : public IFailable {
 public:
  explicit KavonLogin(Credentials credentials) : credentials(std::move(credentials)) {}

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  const Credentials credentials;
  ErrorInfo error;
};

}  // namespace client::menus
