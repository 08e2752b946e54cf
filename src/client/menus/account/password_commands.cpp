/*
 * Sends the two password requests to the account service and reads the text of a refusal. Both
 * commands build their address from the PlatformAuthURL preference; only the change of password
 * keeps the answer, in success and errorMessage.
 */
#include "client/menus/account/password_commands.h"

#include <exception>
#include <memory>

#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/value.h"
#include "foundation/util/text.h"
#include "platform/net/address.h"

namespace client::menus {

Steps<Wait> ChangePasswordCommand::execute() {
  const std::string address = Replace(Prefs().PlatformAuthURL.Get() + "/account/v2/changepassword", "{0}",
                                      AccountProvider::Find().Account().AccountID().ToString());
  // The answer may come when nobody waits for it any more.
  const RoutineHandle request = PlatformProvider::Find().ChangePassword(
      address, oldPassword, newPassword, [this, alive = weak_from_this()](bool changed, const std::string& text) {
        // This check must come before the members are written, since the command may already be
        // destroyed.
        if (alive.expired()) return;
        success = changed;
        errorMessage = text;
      });
  while (!request.Ended()) co_yield NextFrame{};
}

Steps<Wait> ResetPasswordCommand::execute() {
  // The name is escaped so that a character such as & in it can't end the parameter.
  co_yield PlatformProvider::Find().ForgotPassword(
      Prefs().PlatformAuthURL.Get() + "/account/v2/recoverpassword?username=" + EscapeForQuery(username), {});
}

std::optional<std::string> ReadErrorMessage(std::string_view body) {
  try {
    // The case of the name doesn't matter, so "message" and "Message" both match, but a value that
    // isn't a string is passed over.
    for (const auto& [name, value] : JSON::Parse<Value::Map>(body))
      if (const auto* message = value.As<std::string>(); message && LowerCase(name) == "message") return *message;
  } catch (const std::exception&) {
    // A plain text, or a page of a proxy.
  }
  return std::nullopt;
}

}  // namespace client::menus
