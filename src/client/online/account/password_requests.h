#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/online/account/credentials_change.h"

// What the account service at `platformAuthURL` is asked about passwords.
namespace client::online {

// For the user of the current token, whose credentials are then `after`.
class ChangePassword final : public CredentialsChange {
 public:
  ChangePassword(std::string platformAuthURL, Secret oldPassword, Credentials after)
      : CredentialsChange(std::move(platformAuthURL), std::move(after)), oldPassword(std::move(oldPassword)) {}

  // The body of a refusal, which tells why. Empty without an answer.
  const std::string& Refusal() const { return refusal; }

 private:
  Steps<Wait> send() override;

  const Secret oldPassword;
  std::string refusal;
};

// Has it send an e-mail with which the password can be reset. What it answers means nothing to the player.
class ResetPassword final : public ChangeRequest {
 public:
  ResetPassword(std::string platformAuthURL, std::string username)
      : ChangeRequest(/*patience=*/30), platformAuthURL(std::move(platformAuthURL)), username(std::move(username)) {}

 private:
  Steps<Wait> send() override;

  const std::string platformAuthURL, username;
};

// What a refusal of that service says, if it has the form {"Message": "..."} or {"Text": "..."}.
std::optional<std::string> ReadErrorMessage(std::string_view body);

}  // namespace client::online
