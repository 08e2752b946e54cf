#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/menus/menus.h"
#include "foundation/commands/command.h"
#include "foundation/util/secret.h"

namespace client::menus {

// Changes the password of the account that is signed in.
class ChangePasswordCommand final : public Command {
 public:
  ChangePasswordCommand(Secret oldPassword, Secret newPassword)
      : oldPassword(std::move(oldPassword)), newPassword(std::move(newPassword)) {}

  bool success = false;
  // The body of a refusal; empty when no answer came.
  std::string errorMessage;

 private:
  Steps<Wait> execute() override;

  const Secret oldPassword, newPassword;
};

// Has the account service send an e-mail with which a password can be reset. Its answer means nothing to the player.
class ResetPasswordCommand final : public Command {
 public:
  explicit ResetPasswordCommand(std::string username) : username(std::move(username)) {}

 private:
  Steps<Wait> execute() override;

  const std::string username;
};

// What a refusal of the form {"Message": "..."} says; none for any other.
std::optional<std::string> ReadErrorMessage(std::string_view body);

}  // namespace client::menus
