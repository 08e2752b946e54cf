#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/menus/account/form.h"
#include "client/online/account/account_provider.h"
#include "foundation/commands/command.h"

namespace client::menus {

// Asks for credentials. On the way the person may make a new account, or have a forgotten password reset.
class RunLoginPromptFlow final : public Command {
 public:
  // With `wantsAnother`, the form begins with `address` selected, so that typing replaces it.
  explicit RunLoginPromptFlow(std::string address, bool wantsAnother = false)
      : known(std::move(address)), wantsAnother(wantsAnother) {}

  // The credentials to sign in with; nullopt if the user canceled.
  std::optional<Credentials> Entered;

 private:
  Steps<Wait> execute() override;

  // The initial e-mail address. The form for a new account doesn't begin with it, because that needs another one.
  const std::string known;
  std::string address = known;
  bool wantsAnother;
};

enum class LoginPromptResult { Login, Cancel, NewAccount, ForgotPassword };

struct LoginAnswer {
  LoginPromptResult choice = LoginPromptResult::Cancel;
  // The password is set only if `choice` is Login.
  Credentials typed;
};

struct LoginPrompt final : ResolvablePrompt<LoginAnswer> {
  explicit LoginPrompt(std::string address) : DefaultEmail(std::move(address)) {}
  void Dismiss() override { Resolve({}); }

  const std::string DefaultEmail;
  bool ReplacesEmail = false;
};

class LoginPromptBehaviour final : public PromptBehaviour<LoginPrompt, FormBehaviour> {
 public:
  Ref<TextInput> emailField, passwordField;
  Ref<SceneObject> badEmailIcon;

  void Event_Login();
  void Event_NewAccount() { leaveFor(LoginPromptResult::NewAccount); }
  void Event_ForgotPassword() { leaveFor(LoginPromptResult::ForgotPassword); }

  RECORD(LoginPromptBehaviour);

 private:
  void fillIn() override;
  bool replacesFirst() const override { return Prompt()->ReplacesEmail; }
  bool review() override;
  void leaveFor(LoginPromptResult choice);
};

// The result is the address to which the e-mail is sent, or empty if the prompt was dismissed.
struct ForgotPasswordPrompt final : ResolvablePrompt<std::string> {
  explicit ForgotPasswordPrompt(std::string email) : DefaultEmail(std::move(email)) {}
  void Dismiss() override { Resolve({}); }

  const std::string DefaultEmail;
};

class ForgotPasswordPromptBehaviour final : public PromptBehaviour<ForgotPasswordPrompt, FormBehaviour> {
 public:
  Ref<TextInput> emailField;
  Ref<SceneObject> badEmailIcon;

  void Event_SendReset();

  RECORD(ForgotPasswordPromptBehaviour);

 private:
  void fillIn() override;
  bool review() override;
};

}  // namespace client::menus
