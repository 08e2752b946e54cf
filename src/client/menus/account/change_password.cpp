#include "client/menus/account/change_password.h"

#include <memory>
#include <string>

#include "client/menus/account/login.h"
#include "client/online/account/login_prefs.h"
#include "client/online/account/password_requests.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/text_input.h"

namespace client::menus {
namespace {

LocalizedString whyNotChanged(const ChangePassword& change) {
  const bool refused = ReadErrorMessage(change.Refusal()) == "Invalid username/password";
  return WhyNot(change,
                change.Refusal().empty() ? "dialogmessages.changepassword.unreachable"
                : refused                ? "dialogmessages.login.errors.invalidlogin"
                                         : "dialogmessages.passwordpolicy",
                "dialogmessages.changepassword.unknown");
}

}  // namespace

Steps<Wait> RunChangePasswordFlow() {
  const PlatformTokenPtr token = AccountProvider::Token();
  const auto remembered = std::make_shared<Secret>();
  co_yield AccountProvider::Find().LoadPassword(remembered) | WaitingForServer();
  // The name in the token may differ from the one that the user signs in with.
  const std::string user =
      AccountProvider::Find().RemembersUserOf(*token) ? LoginPrefs().RememberedUser.Get() : token->username;
  while (true) {
    const auto form = std::make_shared<ChangePasswordPrompt>(*remembered);
    form->PromptData = Titled("account.changepassword");
    co_yield Each(DisplayWhileSignedIn(form));
    if (form->Result.New.Empty()) co_return;

    const Credentials after{user, form->Result.New};
    const auto change = std::make_shared<ChangePassword>(LoginPrefs().PlatformAuthURL.Get(), form->Result.Old, after);
    // The change runs separately, so that the new password is remembered even if this dialog ends with its scene before
    // the service answers.
    const auto remember = [after, account = token->accountID] {
      const PlatformTokenPtr present = AccountProvider::Token();
      if (present ? present->accountID == account : LoginPrefs().RememberedUser.Get() == after.Username)
        AccountProvider::Find().Remember(after);
    };
    const RoutineHandle changing = Execute(change | ThenMaybe(remember));
    co_yield AsCommand(Until{[changing] { return changing.Ended(); }}) | WithServerSpinner();
    if (change->Status().Succeeded()) {
      co_yield ShowMessage("dialogmessages.changepassword.success", "prompttitles.generic.success");
      co_return;
    }
    co_yield ShowMessage(whyNotChanged(*change));
    // The remembered password may be wrong by now. It may have been changed elsewhere, or by this request, which only
    // seems to have failed.
    *remembered = {};
  }
}

bool ChangePasswordPromptBehaviour::review() {
  const std::string& old = oldPasswordField->Text();
  const std::string& password = passwordField->Text();
  const std::string& retyped = retypePasswordField->Text();

  const Secret& remembered = Prompt()->Remembered;
  const bool badOld = !old.empty() && ((!remembered.Empty() && old != remembered.Reveal()) || !IsValidPassword(old));
  const bool mismatch = !retyped.empty() && retyped != password;
  const bool badNew = !retyped.empty() && !mismatch && !IsValidPassword(password);
  invalidOldPasswordIcon->SetActive(badOld);
  mismatchedPasswordIcon->SetActive(mismatch);
  invalidPasswordIcon->SetActive(badNew);
  // The text about a wrong old or new password appears only once the next field has text, not while it is being typed.
  tellFirst({{badOld && !password.empty(), "login.error.wrongPassword"},
             {mismatch, "login.error.passwordMismatch"},
             {badNew, "login.error.invalidPassword"}});
  return !old.empty() && !badOld && IsValidPassword(password) && retyped == password;
}

void ChangePasswordPromptBehaviour::Event_Submit() {
  if (sendable()) Prompt()->Resolve({oldPasswordField->Text(), passwordField->Text()});
}

DESCRIBE_RECORD(ChangePasswordPromptBehaviour, FormBehaviour, MEMBER(oldPasswordField, "oldPasswordField"),
                MEMBER(passwordField, "passwordField"), MEMBER(retypePasswordField, "retypePasswordField"),
                MEMBER(invalidOldPasswordIcon, "invalidOldPasswordIcon"),
                MEMBER(invalidPasswordIcon, "invalidPasswordIcon"),
                MEMBER(mismatchedPasswordIcon, "mismatchedPasswordIcon"), OPERATION(Event_Submit, "Event_Submit"))

}  // namespace client::menus
