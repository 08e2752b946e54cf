#pragma once

#include <optional>

#include "client/menus/account/form.h"
#include "client/shell/service/feedback.h"

namespace platform {
class Toggle;
}

namespace client::menus {

// Shows the feedback form, sends the feedback, and shows the user whether that succeeded. If log files were sent with
// the feedback, they are then deleted on this device.
Steps<Wait> RunFeedbackFlow();

struct FeedbackPrompt final : ResolvablePrompt<std::optional<Feedback>> {
  void Dismiss() override { Resolve(std::nullopt); }
};

// Only a user who isn't signed in is asked for an e-mail address.
class FeedbackPromptBehaviour final : public PromptBehaviour<FeedbackPrompt, FormBehaviour> {
 public:
  Ref<SceneObject> emailUI, badEmailIcon;
  Ref<TextInput> emailField, feedbackField;
  Ref<Toggle> sendLogsToggle;

  void Event_SendFeedback();

  RECORD(FeedbackPromptBehaviour);

 private:
  void fillIn() override;
  bool review() override;
  Feedback written() const;
};

}  // namespace client::menus
