#pragma once

#include <string>
#include <vector>

#include "client/core/data/animation_signal_data.h"
#include "client/core/data/subscriber.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Button;
class Label;
class TextInput;
}  // namespace platform

namespace client::ui {

class TextPrompt;

// Shows the name and the description from a prompt's data. A label without a text is hidden, with its frame.
class PromptTextsBehaviour final : public PromptBehaviour<> {
 public:
  Ref<Label> title, message;
  Ref<SceneObject> titleFrame;
  // The localization key of the message that is shown if the prompt has no description.
  std::string defaultMessage;

  RECORD(PromptTextsBehaviour);

 private:
  void initialize() override;
};

// Controls the text field and the buttons of a TextPrompt. `submitButton` can be used while the text is valid.
class TextPromptBehaviour final : public PromptBehaviour<TextPrompt> {
 public:
  Ref<TextInput> textInputField;
  Ref<Button> submitButton, cancelButton;

  void Event_AttemptResolveWithEnteredText();

  RECORD(TextPromptBehaviour);

 private:
  void initialize() override;

  Subscription typing;
};

// Hides the Back button of a prompt while the prompt's CanBack() returns false. If `hideWhenNoBack` is false, the
// button stays visible, but can't be used.
class BackButtonPromptBehaviour final : public PromptBehaviour<IDynamicBackPrompt> {
 public:
  Ref<Button> backButton;
  bool hideWhenNoBack = true;

  RECORD(BackButtonPromptBehaviour);

 private:
  void initialize() override { follow(); }
  void onUpdate() override { follow(); }
  void follow() const;
};

// One page of a prompt with tabs. The visible page is the last child of their common parent.
class TabulatedPromptPage : public Component {
 public:
  // Its place among the tabs.
  int TabIdentifier = 0;

  RECORD(TabulatedPromptPage);
};

// Switches between the pages of a prompt with tabs. The base class of every TabulatedPromptBehavior.
class PromptTabs : public AnyPromptBehaviour {
 public:
  std::vector<Ref<TabulatedPromptPage>> tabs;

  // Shows the page with this identifier, unless it is inactive.
  void OpenTab(int identifier);
  void OpenStartingTab() { OpenTab(startingTabIndex()); }
  // Returns the identifier of the visible page, or -1 if all are inactive.
  int CurrentTab() const;
  // Shows the next active page, or the previous one if `direction` is below 1. Does nothing at either end.
  virtual void ChangeTab(int direction);

  RECORD(PromptTabs);

 protected:
  virtual int startingTabIndex() const { return 0; }
  void initialize() override;

 private:
  std::vector<TabulatedPromptPage*> livePages() const;
};

template <class T>
using TabulatedPromptBehavior = PromptBehaviour<T, PromptTabs>;

// Makes the animator on its object do what the AnimationSignalData in the prompt's data asks for.
class AnimationSignalReceiver final : public VersionedSubscriber<AnimationSignalData> {
 public:
  RECORD(AnimationSignalReceiver);

 private:
  void dirtyUpdate() override;

  std::vector<std::string> currentBools;
};

}  // namespace client::ui
