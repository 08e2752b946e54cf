#include "client/menus/account/account_labels.h"

#include "client/core/scene/or_throw.h"
#include "client/shell/saves/account_utils.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::menus {

void LoggedInUserLabel::onUpdate() {
  const std::string& name = Prefs().RememberedScreenname.Get();
  const std::string& id = Prefs().RememberedScreennameID.Get();
  usernameObject->SetActive(AccountUtils::IsLoggedIn() && !name.empty());
  if (name == cachedScreenName && id == cachedScreenNameID) return;
  cachedScreenName = name;
  cachedScreenNameID = id;
  usernameField->SetText(L::LT("login.loggedInAs", {name + '+' + id}));
}

std::string LoginButtonLocalizer::Substitute(const std::string&) const { return loggedIn ? loggedInKey : loggedOutKey; }

void LoginButtonLocalizer::onUpdate() {
  if (loggedIn == AccountUtils::IsLoggedIn()) return;
  loggedIn = !loggedIn;
  auto& localizer = OrThrow(Object().Find<RichTextLocalizer>());
  localizer.SetLocKey(localizer.LocKey());
}

DESCRIBE_RECORD(LoggedInUserLabel, void, MEMBER(usernameObject, "usernameObject"),
                MEMBER(usernameField, "usernameField"))
DESCRIBE_RECORD(LoginButtonLocalizer, void, MEMBER(loggedOutKey, "loggedOutKey"), MEMBER(loggedInKey, "loggedInKey"))

}  // namespace client::menus
