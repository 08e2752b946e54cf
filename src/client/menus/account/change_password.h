#pragma once

#include <utility>

#include "client/menus/account/form.h"
#include "foundation/util/secret.h"

namespace client::menus {

// Asks for a new password until the account service has taken one, or the person gives up. Only then is it remembered.
Steps<Wait> RunChangePasswordFlow();

struct PasswordChange {
  Secret Old, New;
};

// Its result is empty when it was dismissed.
struct ChangePasswordPrompt final : ResolvablePrompt<PasswordChange> {
  explicit ChangePasswordPrompt(Secret remembered) : Remembered(std::move(remembered)) {}
  void Dismiss() override { Resolve({}); }

  const Secret Remembered;
};

// The old password is held against the one that is remembered, if any is.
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
