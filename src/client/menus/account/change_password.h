#pragma once

#include "client/menus/account/form.h"
#include "foundation/util/secret.h"

namespace client::menus {

// Asks for a new password until the account service has taken one, or the person gives up. Only then is it remembered.
Steps<Wait> RunChangePasswordFlow();

// Its result is the new password; empty when it was dismissed.
struct ChangePasswordPrompt final : ResolvablePrompt<Secret> {
  void Dismiss() override { Resolve({}); }
};

// The old password is held against the one that is remembered.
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
