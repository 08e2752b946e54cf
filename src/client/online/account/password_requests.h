#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/online/account/credentials_change.h"

// Requests about passwords to the account service, whose base address is `platformAuthURL`.
namespace client::online {

// Changes the password of the signed-in user. `after` are the new credentials.
class ChangePassword final : public CredentialsChange {
 public:
  ChangePassword(std::string platformAuthURL, Secret oldPassword, Credentials after)
      : CredentialsChange(std::move(platformAuthURL), std::move(after)), oldPassword(std::move(oldPassword)) {}

  // Returns the body of the answer, which explains a refusal. Empty if no answer came.
  const std::string& Refusal() const { return refusal; }

 private:
  Steps<Wait> send() override;

  const Secret oldPassword;
  std::string refusal;
};

// Makes the account service send an e-mail with which the password can be reset. The text of its answer isn't meant for
// the player.
class ResetPassword final : public ChangeRequest {
 public:
  ResetPassword(std::string platformAuthURL, std::string username)
      : ChangeRequest(/*patience=*/30), platformAuthURL(std::move(platformAuthURL)), username(std::move(username)) {}

 private:
  Steps<Wait> send() override;

  const std::string platformAuthURL, username;
};

// Returns the message in the body of a refusal, if that has the form {"Message": "..."} or {"Text": "..."}.
std::optional<std::string> ReadErrorMessage(std::string_view body);

}  // namespace client::online
