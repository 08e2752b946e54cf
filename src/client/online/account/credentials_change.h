#pragma once

#include <string>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/web/change_request.h"

namespace client::online {

// A request that sets the credentials with which somebody signs in. If the answer gets lost, this tries the new
// credentials to find out whether the service has carried out the request.
class CredentialsChange : public ChangeRequest {
 protected:
  // `platformUrl` is the base address of the account service.
  CredentialsChange(std::string platformUrl, Credentials after)
      : ChangeRequest(/*patience=*/30), platformUrl(std::move(platformUrl)), after(std::move(after)) {}

  const std::string platformUrl;
  const Credentials after;

 private:
  CommandPtr lookForOutcome() final;
  // Requests a token with the new credentials to check them, but doesn't sign in with it.
  Steps<Wait> tryCredentials();
};

}  // namespace client::online
