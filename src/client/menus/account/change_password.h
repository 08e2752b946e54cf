#pragma once

#include <utility>

#include "client/menus/account/form.h"
#include "foundation/util/secret.h"

namespace client::menus {

// Asks for a new password until the account service accepts one, or the user gives up. Remembers the accepted password.
Steps<Wait> RunChangePasswordFlow();

struct PasswordChange {
  Secret Old, New;
};

// If the prompt is dismissed, both passwords of its result are empty.
struct ChangePasswordPrompt final : ResolvablePrompt<PasswordChange> {
  explicit ChangePasswordPrompt(Secret remembered) : Remembered(std::move(remembered)) {}
  void Dismiss() override { Resolve({}); }

  const Secret Remembered;
};

// If the old password is remembered, a mistake in it is reported before anything is sent.
class ChangePasswordPromptBehaviour final : public PromptBehaviour<ChangePasswordPrompt, FormBehaviour> {
 public:
  Ref<TextInput> oldPasswordField, passwordField, retypePasswordField;
  Ref<SceneObject> invalidOldPasswordIcon, invalidPasswordIcon, mismatchedPasswordIcon;

  void Event_Submit();

  RECORD(ChangePasswordPromptBehaviour);

 private:
  bool review() override;
};

}  // namespace client::menus
