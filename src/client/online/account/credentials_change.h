#pragma once

#include <string>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/web/change_request.h"

namespace client::online {

// A request after which somebody signs in with other credentials than before. Trying these shows whether it has
// counted.
class CredentialsChange : public ChangeRequest {
 protected:
  // `platformUrl` is the base address of the account service.
  CredentialsChange(std::string platformUrl, Credentials after)
      : ChangeRequest(/*patience=*/30), platformUrl(std::move(platformUrl)), after(std::move(after)) {}

  const std::string platformUrl;
  const Credentials after;

 private:
  CommandPtr lookForOutcome() final;
  // It signs nobody in.
  Steps<Wait> tryCredentials();
};

}  // namespace client::online
