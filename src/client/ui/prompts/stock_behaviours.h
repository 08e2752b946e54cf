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

// Shows the name and the description in a prompt's data. A label without a text is hidden, with what frames it.
class PromptTextsBehaviour final : public PromptBehaviour<> {
 public:
  Ref<Label> title, message;
  Ref<SceneObject> titleFrame;
  // The localization key of what a prompt without a description says.
  std::string defaultMessage;

  RECORD(PromptTextsBehaviour);

 private:
  void initialize() override;
};

// The field and the buttons of a TextPrompt. The first button can be used while the text is valid.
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

// Shows the Back button of an IDynamicBackPrompt only while that can be left; or switches it off meanwhile.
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

// One page of a prompt with tabs. The page that shows is the last child of their common parent.
class TabulatedPromptPage : public Component {
 public:
  // Its place among the tabs.
  int TabIdentifier = 0;

  RECORD(TabulatedPromptPage);
};

// All of a TabulatedPromptBehavior that doesn't depend on the class of its prompt.
class PromptTabs : public AnyPromptBehaviour {
 public:
  std::vector<Ref<TabulatedPromptPage>> tabs;

  // Does nothing when that page is switched off.
  void OpenTab(int identifier);
  void OpenStartingTab() { OpenTab(startingTabIndex()); }
  // The one that shows; -1 when all are switched off.
  int CurrentTab() const;
  // To the next page that is switched on, or for a direction below 1 the one before. It stops at both ends.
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

// Has the animator on its object do what the AnimationSignalData of the prompt's data asks for.
class AnimationSignalReceiver final : public VersionedSubscriber<AnimationSignalData> {
 public:
  RECORD(AnimationSignalReceiver);

 private:
  void dirtyUpdate() override;

  std::vector<std::string> currentBools;
};

}  // namespace client::ui
