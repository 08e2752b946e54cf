#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/ui/text/rich_text_localizer.h"

namespace platform {
class Label;
}

// What the menus tell of the sign-in, which may come and go while they stand.

namespace client::menus {

// "Signed in as Ann+1234", that she is being signed in, or that she has to sign in again. It stands on an object that
// is hidden while nobody is known.
class LoggedInUserLabel final : public Component {
 public:
  Ref<SceneObject> usernameObject;
  Ref<Label> usernameField;

  RECORD(LoggedInUserLabel);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;

  std::string shownKey, shownName;
};

// Beside a RichTextLocalizer: one text while somebody is signed in or remembered, and another while not.
class LoginButtonLocalizer final : public AbstractLocalizationSubstitutor {
 public:
  std::string loggedOutKey, loggedInKey;

  std::string Substitute(const std::string& key) const override;

  RECORD(LoginButtonLocalizer);

 private:
  void onUpdate() override;

  bool loggedIn = false;
};

}  // namespace client::menus
