/*
 * Runs the registration of a new account, from the form to the message about its outcome. The flow
 * shows a form filled from `typed`, stores the user's input back into `typed`, and sends it. A
 * failure is turned into a text by whyNotRegistered, and the loop starts again. The behaviour of
 * the prompt checks the fields in review, and resolves the prompt with a NewAccount, whose
 * credentials end up in Created.
 */
#include "client/menus/account/create_account.h"

#include <memory>

#include "client/online/account/login_prefs.h"
#include "client/online/account/password_requests.h"
#include "client/online/account/registration.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/text_input.h"

namespace client::menus {
namespace {

constexpr char thanksForRegistering[] = "dialogmessages.registration.thanksnewaccount";

// The service sends either the key of one of our texts, or a text of its own.
std::string reasonOfRefusal(const std::string& locKey) {
  // If no error message can be read from the text, the text itself is used without its quotation
  // marks, so "some.key" in quotes becomes the plain key.
  const std::string reason = ReadErrorMessage(locKey).value_or(Without(locKey, "\""));
  if (reason.empty()) return L::LT("dialogmessages.registration.noreason");
  // A reason that isn't one of our keys is text from outside, so it is escaped before it is shown.
  return L::TryLocalize(reason).value_or(EscapedServiceText(reason));
}

LocalizedString whyRefused(const RegistrationResponseError& details) {
  switch (details.Code) {
    case 303:
      return thanksForRegistering;
    case 404:
    case 503:
    case 1111001:
      return "dialogmessages.registration.authunavailable";
    case 429:
      return "dialogmessages.registration.toomanyrequests";
    default:
      // LocKey is preferred because it may name a text that can be localized. Text is used only if
      // LocKey is empty.
      return {"dialogmessages.registration.failure",
              {reasonOfRefusal(details.LocKey.empty() ? details.Text : details.LocKey)}};
  }
}

LocalizedString whyNotRegistered(const RegisterNewPlatformAccount& registration) {
  // Details from the service say more than the status code, so they win if there are any.
  if (registration.ErrorDetails()) return whyRefused(*registration.ErrorDetails());
  const int code = registration.Status().Code;
  // Without details, only a network error and 408, the HTTP code for a request timeout, have texts
  // of their own. Other codes are treated like a refusal that gives no reason.
  return WhyNot(registration,
                code == KvlWebRequestCommand::NetworkError ? "network.checkConnection"
                : code == 408                              ? "disconnect.timeout"
                                                           : whyRefused({}),
                "dialogmessages.registration.unknown");
}

}  // namespace

Steps<Wait> RunCreateAccountPromptFlow::execute() {
  while (!Created) {
    const auto form = std::make_shared<CreateAccountPrompt>(typed);
    form->PromptData = Titled("login.newaccount");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);
    if (!form->Result) co_return;
    // Stored before the request is sent, so that the form of the next round shows this input after
    // a failure.
    typed = *form->Result;

    const RegistrationRequest request{.PlatformUrl = LoginPrefs().PlatformAuthURL.Get(),
                                      .Username = typed.credentials.Username,
                                      .Password = typed.credentials.Password,
                                      .ScreenName = typed.screenName};
    // The error details are requested because whyNotRegistered builds its more exact texts from
    // them.
    const auto registration =
        std::make_shared<RegisterNewPlatformAccount>(request, Locale::en_US, /*getErrorDetails=*/true);
    co_yield registration | WithServerSpinner();
    if (registration->Status().Failed()) {
      co_yield ShowMessage(whyNotRegistered(*registration));
      continue;
    }
    // This ends the loop. It is set before the message, so the credentials are in place while the
    // thanks are still on the screen.
    Created = typed.credentials;
    co_yield ShowMessage(thanksForRegistering);
  }
}

// In the first round only the e-mail address can have a value. After a failure both password
// fields get the same password, so they match without retyping.
void CreateAccountPromptBehaviour::fillIn() {
  const NewAccount& typed = Prompt()->Typed;
  emailField->SetText(typed.credentials.Username);
  screenNameField->SetText(typed.screenName);
  passwordField->SetText(typed.credentials.Password.Reveal());
  retypePasswordField->SetText(typed.credentials.Password.Reveal());
}

bool CreateAccountPromptBehaviour::review() {
  const std::string& password = passwordField->Text();
  const bool emailValid = KavonConstants::IsEmail(emailField->Text());
  // Checks the trimmed name, because that is what Event_CreateAccount sends.
  const std::string_view name = Trimmed(screenNameField->Text());
  const bool nameShows = CanBeShown(name);
  const bool nameValid = nameShows && IsValidScreenName(name);
  const bool passwordValid = IsValidPassword(password);
  const bool retypeValid = retypePasswordField->Text() == password;

  // Switches the icon of a field and returns whether it is on. An empty field gets no icon, though
  // its `valid` may be false and still block sending.
  const auto mark = [](const Ref<TextInput>& field, bool valid, const Ref<SceneObject>& icon) {
    const bool wrong = !valid && !field->Text().empty();
    icon->SetActive(wrong);
    return wrong;
  };
  // Each entry of the list is evaluated, so all icons are updated even when an earlier entry
  // supplies the text. The unshown name stands before the general name error, which would
  // otherwise hide the more exact text.
  tellFirst({{mark(emailField, emailValid, invalidEmailIcon), "login.error.invalidEmail"},
             {mark(retypePasswordField, retypeValid, mismatchedPasswordIcon), "login.error.passwordMismatch"},
             {mark(passwordField, passwordValid, invalidPasswordIcon), "login.error.invalidPassword"},
             {!nameShows, "login.error.unshownName"},
             {mark(screenNameField, nameValid, invalidScreenNameIcon), "login.error.invalidUsername"}});
  return emailValid && nameValid && passwordValid && retypeValid;
}

void CreateAccountPromptBehaviour::Event_CreateAccount() {
  if (!sendable()) return;
  // Removes spaces around the name. They are invisible, so friends who search for the name wouldn't type them.
  const std::string_view name = Trimmed(screenNameField->Text());
  // Trimmed returns a view into the field's text, so the name is copied for the result.
  Prompt()->Resolve(NewAccount{{emailField->Text(), passwordField->Text()}, std::string(name)});
}

DESCRIBE_RECORD(CreateAccountPromptBehaviour, FormBehaviour, MEMBER(emailField, "emailField"),
                MEMBER(screenNameField, "screenNameField"), MEMBER(passwordField, "passwordField"),
                MEMBER(retypePasswordField, "retypePasswordField"), MEMBER(invalidEmailIcon, "invalidEmailIcon"),
                MEMBER(invalidScreenNameIcon, "invalidScreenNameIcon"),
                MEMBER(invalidPasswordIcon, "invalidPasswordIcon"),
                MEMBER(mismatchedPasswordIcon, "mismatchedPasswordIcon"),
                OPERATION(Event_CreateAccount, "Event_CreateAccount"))

}  // namespace client::menus
