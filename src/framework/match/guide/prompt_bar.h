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

// The service that shows a sentence with up to two buttons. The bar slides in and out by its animator, whose object is
// its top. A show wins over a hide that has begun; a hide that comes while the bar appears does nothing.
class PromptRenderer final : public Component {
 public:
  Ref<Animator> animator;
  Ref<Label> promptText, okButtonText, cancelButtonText;
  Ref<Button> okButton, cancelButton;
  Ref<SceneObject> buttonBox;

  // Raised by one click, after which nobody listens any more.
  runtime::Event<> OnClicked;
  bool Accepted = false, Cancelled = false;

  // Whether the bar is on the screen at all.
  void ShowPrompts(bool isOn);
  // A button without a text isn't there.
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

// What the bar says to the steps of a question, by the keys of their prompts. The rules may have installed responses to
// its answers: a CustomChoiceSelected of that key. A FlavoredSelectionNodeCommandFactory beside it shows and hides it.
class PromptsForQuestions final : public Component {
 public:
  struct Row {
    std::string prompt;
    std::string text;
    std::string ok, cancel;
    // Only while this pile has so many children at least. The first row that fits counts.
    std::string pile;
    int atLeast = 1;
    SceneEvent<> onOk, onCancel;

    RECORD(Row);
  };
  std::vector<Row> rows;

  // Does nothing for a step without a row.
  void Ask(const SelectionNode& node);

  RECORD(PromptsForQuestions);

 private:
  void answer(const Row& row);

  Subscription answers;
};

void RegisterPromptBar();

}  // namespace framework::match
