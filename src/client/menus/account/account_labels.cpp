/*
 * Keeps two texts in step with the sign-in by polling it on each update. Both components remember
 * what they showed last, and touch the text only when that has changed.
 */
#include "client/menus/account/account_labels.h"

#include "client/core/scene/or_throw.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::menus {
namespace {

// Returns the key of the text, or an empty string if there is nothing to say.
const char* textAboutSignIn() {
  switch (AccountProvider::Find().State()) {
    case SignInState::In:
      return "login.loggedInAs";
    case SignInState::Running:
      return "login.signingin";
    case SignInState::Out:
      break;
  }
  // Signing out clears RememberedUser. So if it is still set, the sign-in was lost.
  const LoginPrefsTable& prefs = LoginPrefs();
  // All three conditions must hold. With a remembered user and a service URL, but StaysSignedOut
  // set, the result is "" and not "login.lost".
  const bool isLost =
      !prefs.RememberedUser.Get().empty() && !prefs.StaysSignedOut.Get() && !prefs.PlatformAuthURL.Get().empty();
  return isLost ? "login.lost" : "";
}

}  // namespace

void LoggedInUserLabel::onUpdate() {
  const std::string key = textAboutSignIn(), name = AccountProvider::Username();
  usernameObject->SetActive(!key.empty());
  if (key == shownKey && name == shownName) return;
  shownKey = key;
  shownName = name;
  usernameField->SetText(key.empty() ? "" : L::LT(key, {name}));
}

std::string LoginButtonLocalizer::Substitute(const std::string&) const { return loggedIn ? loggedInKey : loggedOutKey; }

void LoginButtonLocalizer::onUpdate() {
  // Returns if the flag is already right. With loggedIn false and the name "Ann", both sides are
  // false, so the flag flips to true.
  if (loggedIn != AccountProvider::Username().empty()) return;
  loggedIn = !loggedIn;
  auto& localizer = OrThrow(Object().Find<RichTextLocalizer>());
  // The key stays the same. It is set again so that the text is rebuilt through Substitute, which
  // needs the flag flipped first.
  localizer.SetLocKey(localizer.LocKey());
}

DESCRIBE_RECORD(LoggedInUserLabel, void, MEMBER(usernameObject, "usernameObject"),
                MEMBER(usernameField, "usernameField"))
DESCRIBE_RECORD(LoginButtonLocalizer, void, MEMBER(loggedOutKey, "loggedOutKey"), MEMBER(loggedInKey, "loggedInKey"))

}  // namespace client::menus
