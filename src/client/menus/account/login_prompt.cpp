/*
 * Runs the dialogs around signing in, and ends with credentials or with none; it doesn't send them
 * itself. `RunLoginPromptFlow` shows the sign-in form again and again until `Entered` is set or
 * the user cancels, with detours to account creation and password reset. The behaviours below
 * check the fields of a form and resolve its prompt, and the flow then acts on the result.
 */
#include "client/menus/account/login_prompt.h"

#include <memory>

#include "client/menus/account/create_account.h"
#include "client/online/account/login_prefs.h"
#include "client/online/account/password_requests.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/text_input.h"

namespace client::menus {
namespace {

// Whatever the service answers about the e-mail address, the user sees the same message, so that nobody can find out
// which addresses have accounts.
Steps<Wait> offerPasswordReset(std::string email) {
  const auto form = std::make_shared<ForgotPasswordPrompt>(std::move(email));
  form->PromptData = Titled("login.forgot");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);
  // Without an address there is nothing to reset, so no request is sent.
  if (form->Result.empty()) co_return;
  const auto reset = std::make_shared<ResetPassword>(LoginPrefs().PlatformAuthURL.Get(), form->Result);
  co_yield reset | WithServerSpinner();
  // A 404 counts as reached and leads to the neutral message, while a 503 leads to the one about
  // the connection. Only codes from 500 up may make a difference here, or the answer would give
  // away whether an account exists.
  const bool isReached = reset->Status().Code < 500;
  co_yield ShowMessage(WhyNot(*reset, isReached ? "dialogmessages.resetpassword.info" : "network.checkConnection"));
}

}  // namespace

Steps<Wait> RunLoginPromptFlow::execute() {
  while (!Entered) {
    const auto form = std::make_shared<LoginPrompt>(address);
    // Once the user has typed an address other than `known`, it is kept in the next form and not
    // selected for replacement.
    form->ReplacesEmail = wantsAnother && address == known;
    form->PromptData = Titled("login.signin");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);

    // Stored before the choice is handled, so that the detours and the next form start with what
    // the user typed.
    address = form->Result.typed.Username;
    switch (form->Result.choice) {
      case LoginPromptResult::Cancel:
        // `Entered` stays empty, which `LoginIfNeeded::ask` takes as the user closing the form.
        co_return;
      case LoginPromptResult::Login:
        Entered = form->Result.typed;
        break;
      case LoginPromptResult::NewAccount: {
        // An address that differs from `known` is carried over, so the user needn't type it twice.
        const auto creation = std::make_shared<RunCreateAccountPromptFlow>(address == known ? "" : address);
        co_yield creation;
        // If no account was created, this is still empty and the loop shows the sign-in form
        // again.
        Entered = creation->Created;
        break;
      }
      case LoginPromptResult::ForgotPassword:
        wantsAnother = false;  // the user keeps this address, so the next form mustn't select it for replacement
        co_yield Each(offerPasswordReset(address));
    }
  }
}

void LoginPromptBehaviour::fillIn() { emailField->SetText(Prompt()->DefaultEmail); }

// The icon stays hidden while the field is empty, so a fresh form doesn't open with a warning. The
// password only has to be present; whether it is right is for the service to say.
bool LoginPromptBehaviour::review() {
  const bool emailValid = KavonConstants::IsEmail(emailField->Text());
  badEmailIcon->SetActive(!emailValid && !emailField->Text().empty());
  return emailValid && !passwordField->Text().empty();
}

void LoginPromptBehaviour::Event_Login() {
  // A prompt that is already resolved, or a form that isn't valid, must not yield credentials.
  if (!sendable()) return;
  Prompt()->Resolve({LoginPromptResult::Login, {emailField->Text(), passwordField->Text()}});
}

// Unlike `Event_Login`, this doesn't need a valid form: a half-typed address is passed on as it
// is, and the password is left out.
void LoginPromptBehaviour::leaveFor(LoginPromptResult choice) {
  if (!Prompt()->Resolved()) Prompt()->Resolve({choice, {emailField->Text()}});
}

void ForgotPasswordPromptBehaviour::fillIn() { emailField->SetText(Prompt()->DefaultEmail); }

bool ForgotPasswordPromptBehaviour::review() {
  const bool emailValid = KavonConstants::IsEmail(emailField->Text());
  badEmailIcon->SetActive(!emailValid && !emailField->Text().empty());
  return emailValid;
}

// Resolves with the bare address, which `offerPasswordReset` then sends to the service.
void ForgotPasswordPromptBehaviour::Event_SendReset() {
  if (sendable()) Prompt()->Resolve(emailField->Text());
}

// The strings are the names under which fields and operations are found, so renaming a C++ member
// doesn't require changing its string.
DESCRIBE_RECORD(LoginPromptBehaviour, FormBehaviour, MEMBER(emailField, "emailField"),
                MEMBER(passwordField, "passwordField"), MEMBER(badEmailIcon, "badEmailIcon"),
                OPERATION(Event_Login, "Event_Login"), OPERATION(Event_NewAccount, "Event_NewAccount"),
                OPERATION(Event_ForgotPassword, "Event_ForgotPassword"))
DESCRIBE_RECORD(ForgotPasswordPromptBehaviour, FormBehaviour, MEMBER(emailField, "emailField"),
                MEMBER(badEmailIcon, "badEmailIcon"), OPERATION(Event_SendReset, "Event_SendReset"))

}  // namespace client::menus
