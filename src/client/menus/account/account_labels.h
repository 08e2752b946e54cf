#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/ui/text/rich_text_localizer.h"

namespace platform {
class Label;
}

// Texts of the menus that always show the current state of the sign-in.

namespace client::menus {

// Shows "Signed in as Ann+1234", that the user is being signed in, or that they have to sign in again. Hides
// `usernameObject` when there is nothing to say.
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

// Makes the RichTextLocalizer on the same object show `loggedInKey` while somebody is signed in or being signed in, and
// `loggedOutKey` otherwise.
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
