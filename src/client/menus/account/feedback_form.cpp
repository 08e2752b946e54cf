#include "client/menus/account/feedback_form.h"

#include <memory>
#include <string>

#include "client/core/logging/device_log.h"
#include "client/online/account/account_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/service/way_out.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// Returns the token of the signed-in user. If nobody is signed in, returns the stored token of the last user, or
// nullptr for a guest.
PlatformTokenPtr writer() {
  return AccountProvider::Token() ? AccountProvider::Token() : AccountProvider::Find().LocalToken();
}

// Returns the preference in which the user's unsent feedback is stored. When the same user opens the form again, it
// shows this feedback, even if the program hasn't signed them in yet.
PrefDefinition<std::string> unsentFeedback(PlatformTokenPtr of = writer()) {
  return PrefDefinition<std::string>("unsentFeedback" + (of ? "." + AccountIDOf(of->accountID).ToString() : ""));
}

}  // namespace

Steps<Wait> RunFeedbackFlow() {
  constexpr KavonModalScope scope = KavonModalScope::Settings;
  const FailablePtr service = RequireService(Prefs().NotificationURL, scope);
  co_yield service;
  if (service->Status().Failed()) co_return;

  const auto form = std::make_shared<FeedbackPrompt>();
  form->PromptData = Titled("feedback.title");
  co_yield DisplayKavonPrompt(scope, form);
  if (!form->Result) co_return;

  unsentFeedback().Set(JSON::ToJSON(*form->Result));
  const auto sending = std::make_shared<SendFeedback>(*form->Result);
  // Deletes the sent feedback and logs on this device, even if this dialog has ended with its scene meanwhile.
  const auto tidyUp = [by = writer(), hasSentLogs = form->Result->sendLogs] {
    unsentFeedback(by).Delete();
    if (auto* logs = Finder::TryFind<DeviceOutputLogProvider>(); logs && hasSentLogs) logs->ClearLogs();
  };
  const RoutineHandle running = Execute(sending | ThenMaybe(tidyUp));
  co_yield AsCommand(Until{[running] { return running.Ended(); }}) | WithWayOut("prompt.wayout", /*after=*/15) |
      WithServerSpinner();
  co_yield ShowMessage(sending->Status().Succeeded() ? "dialogmessages.feedback.success"
                                                     : WhyNot(*sending, "dialogmessages.feedback.timeout"),
                       {}, scope);
}

void FeedbackPromptBehaviour::fillIn() {
  emailUI->SetActive(!AccountProvider::Token());
  Feedback unsent;
  JSON::TryDeserialize(unsentFeedback().Get(), unsent);
  emailField->SetText(unsent.email);
  feedbackField->SetText(unsent.text);
  sendLogsToggle->SetOn(unsent.sendLogs);
}

bool FeedbackPromptBehaviour::review() {
  const bool badEmail = emailUI->ActiveSelf() && !KavonConstants::IsEmail(emailField->Text());
  badEmailIcon->SetActive(badEmail);
  // Stores the text, because a live match may close the form, and Escape may have been a slip. A user who clears the
  // text doesn't want it back. A guest's text isn't stored before it is sent, because the next guest may be somebody
  // else.
  if (feedbackField->Status() != KeyboardStatus::Canceled) {
    if (feedbackField->Text().empty())
      unsentFeedback().Delete();
    else if (writer())
      unsentFeedback().Set(JSON::ToJSON(written()));
  }
  return !badEmail && !feedbackField->Text().empty();
}

void FeedbackPromptBehaviour::Event_SendFeedback() {
  if (!sendable()) return LogInfo("Send feedback button is not interactable");
  Prompt()->Resolve(written());
}

Feedback FeedbackPromptBehaviour::written() const {
  return {.text = feedbackField->Text(), .email = emailField->Text(), .sendLogs = sendLogsToggle->IsOn()};
}

DESCRIBE_RECORD(FeedbackPromptBehaviour, FormBehaviour, MEMBER(emailUI, "emailUI"),
                MEMBER(badEmailIcon, "badEmailIcon"), MEMBER(emailField, "emailField"),
                MEMBER(feedbackField, "feedbackField"), MEMBER(sendLogsToggle, "sendLogsToggle"),
                OPERATION(Event_SendFeedback, "Event_SendFeedback"))

}  // namespace client::menus
