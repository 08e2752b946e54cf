#include "client/menus/account/account_labels.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/online/account/account_provider.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::menus {

void LoggedInUserLabel::onUpdate() {
  const std::string name = AccountProvider::Username();
  usernameObject->SetActive(!name.empty());
  if (std::exchange(shownName, name) != name) usernameField->SetText(L::LT("login.loggedInAs", {name}));
}

std::string LoginButtonLocalizer::Substitute(const std::string&) const { return loggedIn ? loggedInKey : loggedOutKey; }

void LoginButtonLocalizer::onUpdate() {
  if (loggedIn == (AccountProvider::Token() != nullptr)) return;
  loggedIn = !loggedIn;
  auto& localizer = OrThrow(Object().Find<RichTextLocalizer>());
  localizer.SetLocKey(localizer.LocKey());
}

DESCRIBE_RECORD(LoggedInUserLabel, void, MEMBER(usernameObject, "usernameObject"),
                MEMBER(usernameField, "usernameField"))
DESCRIBE_RECORD(LoginButtonLocalizer, void, MEMBER(loggedOutKey, "loggedOutKey"), MEMBER(loggedInKey, "loggedInKey"))

}  // namespace client::menus
