/*
 * Sends the two password requests and extracts the message from a refusal. Each send() yields its
 * web request and then passes the response to settle().
 */
#include "client/online/account/password_requests.h"

#include <exception>
#include <memory>

#include "client/online/web/web_request.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/net/address.h"

namespace client::online {

Steps<Wait> ChangePassword::send() {
  const auto post = std::make_shared<SubmitWWWPostingJSON>(
      platformUrl + "/account/v2/changepassword",
      fmt::format(R"({{"token":{},"old_password":{},"new_password":{}}})", JSON::ToJSON(AccountProvider::Token()),
                  JSON::ToJSON(oldPassword.Reveal()), JSON::ToJSON(after.Password.Reveal())));
  co_yield post;
  const WebResponseData& response = post->Response();
  // While the outcome is unknown, refusal stays empty.
  if (!response.IsOutcomeUnknown()) refusal = response.Text();
  settle(response);
}

Steps<Wait> ResetPassword::send() {
  // Without escaping, the plus sign in a name such as "Ada+1001" could be read as a space.
  const auto request = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = platformAuthURL + "/account/v2/recoverpassword?username=" + EscapeForQuery(username)});
  co_yield request;
  settle(request->Response());
}

std::optional<std::string> ReadErrorMessage(std::string_view body) {
  try {
    // "Message" matches in any case, "Text" only as written: {"MESSAGE":"x"} gives x, but
    // {"text":"x"} gives nullopt. Values that aren't strings are skipped.
    for (const auto& [name, value] : JSON::Parse<Value::Map>(body))
      if (const auto* message = value.As<std::string>(); message && (LowerCase(name) == "message" || name == "Text"))
        return *message;
  } catch (const std::exception&) {
    // The body is plain text, or a web page from a proxy.
  }
  return std::nullopt;
}

}  // namespace client::online
