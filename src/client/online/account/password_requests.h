#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/online/web/web_request.h"
#include "foundation/util/secret.h"

// What the account service at `platformAuthURL` is asked about passwords.
namespace client::online {

// For the user of the current token. The body of a refusal tells why.
std::shared_ptr<KvlWebRequestCommand> ChangePasswordRequest(const std::string& platformAuthURL,
                                                            const Secret& oldPassword, const Secret& newPassword);
// Has it send an e-mail with which the password can be reset. Its answer means nothing to the player.
std::shared_ptr<KvlWebRequestCommand> ResetPasswordRequest(const std::string& platformAuthURL,
                                                           const std::string& username);

// What a refusal of that service says, if it has the form {"Message": "..."}.
std::optional<std::string> ReadErrorMessage(std::string_view body);

}  // namespace client::online
