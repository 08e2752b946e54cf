#include "client/online/account/password_requests.h"

#include <exception>

#include "client/online/account/account_provider.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/net/address.h"

namespace client::online {

std::shared_ptr<KvlWebRequestCommand> ChangePasswordRequest(const std::string& platformAuthURL,
                                                            const Secret& oldPassword, const Secret& newPassword) {
  return std::make_shared<SubmitWWWPostingJSON>(
      platformAuthURL + "/account/v2/changepassword",
      fmt::format(R"({{"token":{},"old_password":{},"new_password":{}}})", JSON::ToJSON(AccountProvider::Token()),
                  JSON::ToJSON(oldPassword.Reveal()), JSON::ToJSON(newPassword.Reveal())));
}

std::shared_ptr<KvlWebRequestCommand> ResetPasswordRequest(const std::string& platformAuthURL,
                                                           const std::string& username) {
  return std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = platformAuthURL + "/account/v2/recoverpassword?username=" + EscapeForQuery(username)});
}

std::optional<std::string> ReadErrorMessage(std::string_view body) {
  try {
    for (const auto& [name, value] : JSON::Parse<Value::Map>(body))
      if (const auto* message = value.As<std::string>(); message && LowerCase(name) == "message") return *message;
  } catch (const std::exception&) {
    // A plain text, or a page of a proxy.
  }
  return std::nullopt;
}

}  // namespace client::online
