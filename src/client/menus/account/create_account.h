#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/menus/account/form.h"
#include "client/online/account/account_provider.h"
#include "foundation/commands/command.h"

namespace client::menus {

struct NewAccount {
  Credentials credentials;
  std::string screenName;
};

// Shows the form for a new account, registers the account, and tells the user how that went. After a failure the form
// appears again as it was.
class RunCreateAccountPromptFlow final : public Command {
 public:
  explicit RunCreateAccountPromptFlow(std::string defaultEmail) : typed{{std::move(defaultEmail), {}}, {}} {}

  // The credentials of the new account, which isn't signed in yet; nullopt if the user canceled.
  std::optional<Credentials> Created;

 private:
  Steps<Wait> execute() override;

  NewAccount typed;
};

struct CreateAccountPrompt final : ResolvablePrompt<std::optional<NewAccount>> {
  explicit CreateAccountPrompt(NewAccount typed) : Typed(std::move(typed)) {}
  void Dismiss() override { Resolve(std::nullopt); }

  // The initial content of the fields.
  const NewAccount Typed;
};

// An empty field isn't marked as wrong, but the form can't be sent while there is one.
class CreateAccountPromptBehaviour final : public PromptBehaviour<CreateAccountPrompt, FormBehaviour> {
 public:
  Ref<TextInput> emailField, screenNameField, passwordField, retypePasswordField;
  Ref<SceneObject> invalidEmailIcon, invalidScreenNameIcon, invalidPasswordIcon, mismatchedPasswordIcon;

  void Event_CreateAccount();

  RECORD(CreateAccountPromptBehaviour);

 private:
  void fillIn() override;
  bool review() override;
};

}  // namespace client::menus
