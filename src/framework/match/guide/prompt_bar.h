#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/match/match.h"
#include "platform/scene/scene_event.h"

namespace platform {
class Animator;
class Button;
class Label;
}  // namespace platform

namespace client::match {
class SelectionNode;
}

namespace framework::match {

// The service that shows a bar with a sentence and up to two buttons. The animator, on the bar's top object, slides it
// in and out. Show() also works while the bar slides out, but Hide() does nothing while it slides in.
class PromptRenderer final : public Component {
 public:
  Ref<Animator> animator;
  Ref<Label> promptText, okButtonText, cancelButtonText;
  Ref<Button> okButton, cancelButton;
  Ref<SceneObject> buttonBox;

  // Raised when a button is clicked, which also removes all listeners.
  runtime::Event<> OnClicked;
  bool Accepted = false, Cancelled = false;

  // Sets whether the bar may be on the screen. Show() allows it again.
  void ShowPrompts(bool isOn);
  // A button without a text is hidden.
  void Show(std::string prompt, std::optional<std::string> okText, std::optional<std::string> cancelText);
  Steps<Wait> Hide();

  void OkClicked() { clicked(Accepted); }
  void CancelClicked() { clicked(Cancelled); }
  void ResetClicks() { Accepted = Cancelled = false; }

  RECORD(PromptRenderer);

 private:
  void onStart() override;
  Steps<Wait> appear(std::string prompt, std::optional<std::string> okText, std::optional<std::string> cancelText);
  Steps<Wait> disappear();
  void clicked(bool& answer);

  bool runningShow = false;
  RoutineHandle hiding;
};

// Chooses what the prompt bar says during a step of a question. The bar shows the `text` of the row whose `prompt` is
// the localization key of the step's own text, or of the question's if the step has none.
//
// When the player clicks a button of the bar, a CustomChoiceSelected event happens. Its `Key` is the `prompt` of the
// row. The client then plays the responses that the rules have installed for it: see client_triggers.h. A
// FlavoredSelectionNodeCommandFactory on the same object shows and hides the bar.
class PromptsForQuestions final : public Component {
 public:
  struct Row {
    std::string prompt;
    std::string text;
    std::string ok, cancel;
    // If `pile` is set, the row is only used while this pile has at least `atLeast` children. If several rows fit, the
    // first one is used.
    std::string pile;
    int atLeast = 1;
    SceneEvent<> onOk, onCancel;

    RECORD(Row);
  };
  std::vector<Row> rows;

  // Shows the texts of the first row that fits this step of a question. Does nothing if no row fits.
  void Ask(const SelectionNode& node);

  RECORD(PromptsForQuestions);

 private:
  void answer(const Row& row);

  Subscription answers;
};

void RegisterPromptBar();

}  // namespace framework::match
