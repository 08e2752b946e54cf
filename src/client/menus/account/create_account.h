#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/menus/account/credentials.h"
#include "client/menus/account/form.h"
#include "foundation/commands/command.h"

namespace client::menus {

struct NewAccount {
  Credentials credentials;
  std::string screenName;
};

// Has the person fill in the form for a new account, registers that, and tells how it went. After a failure the form
// comes back as it was.
class RunCreateAccountPromptFlow final : public Command {
 public:
  explicit RunCreateAccountPromptFlow(std::string defaultEmail) : typed{{std::move(defaultEmail), {}}, {}} {}

  // Those of the new account, which isn't signed in yet. None when it was cancelled.
  std::optional<Credentials> Created;

 private:
  Steps<Wait> execute() override;

  NewAccount typed;
};

struct CreateAccountPrompt final : ResolvablePrompt<std::optional<NewAccount>> {
  explicit CreateAccountPrompt(NewAccount typed) : Typed(std::move(typed)) {}
  void Dismiss() override { Resolve(std::nullopt); }

  // What the form begins with.
  const NewAccount Typed;
};

// An empty field is no fault, but the form can't be sent with one.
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
