/*
 * Finds out whether new credentials are in force by requesting a token with them.
 */
#include "client/online/account/credentials_change.h"

#include <memory>

#include "client/core/app/device_identifier.h"
#include "client/online/account/token_requests.h"

namespace client::online {

CommandPtr CredentialsChange::lookForOutcome() { return AsCommand(tryCredentials()); }

Steps<Wait> CredentialsChange::tryCredentials() {
  const auto login = std::make_shared<GetPlatformToken>(platformUrl + "/account/v2/userpassauth", after.Username,
                                                        after.Password, DeviceUniqueIdentifier::ID());
  co_yield login;
  // A valid token proves that the change took effect. A Forbidden answer counts only if IsPage()
  // is false; other answers settle nothing here.
  if (IsValid(login->Token()))
    settle(ErrorInfo::NONE);
  else if (login->ResponseCode() == static_cast<int>(ApiStatus::Forbidden) && !login->IsPage())
    settle(Status());
}

}  // namespace client::online
