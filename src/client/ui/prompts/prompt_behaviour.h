#pragma once

#include <string>
#include <utility>

#include "client/ui/prompts/prompt.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

// Components for the template of a prompt. Most of them know the prompt: they receive it between onAwake() and
// onStart(), if their object is active then.

namespace client::ui {

// The part of a PromptBehaviour that doesn't depend on the class of its prompt.
class AnyPromptBehaviour : public Component {
 public:
  void Initialize(PromptPtr newPrompt) {
    prompt = std::move(newPrompt);
    initialize();
  }

 protected:
  virtual void initialize() {}

  PromptPtr prompt;
};

template <class T = IPrompt, class Base = AnyPromptBehaviour>
class PromptBehaviour : public Base {
 public:
  // Returns nullptr if there is no prompt yet, or if it is of another class.
  T* Prompt() const { return dynamic_cast<T*>(this->prompt.get()); }
};

// Lets the buttons of a template dismiss its prompt, while this component is enabled:
//   {"object": "/", "call": "Event_Dismiss"}
class DismissablePromptBehaviour : public PromptBehaviour<> {
 public:
  void Event_Dismiss();

  RECORD(DismissablePromptBehaviour);
};

// Lets the buttons of a template answer its prompt. Only the first answer counts. For example, in a button's `onClick`:
//   {"object": "/", "call": "Event_Resolve", "argument": true}
template <class T>
class ResolvablePromptBehaviour : public PromptBehaviour<ResolvablePrompt<T>> {
 public:
  void Event_Resolve(T result) {
    if (auto* asked = this->Prompt(); asked && !asked->Resolved()) asked->Resolve(std::move(result));
  }
};

class BoolResolvablePromptBehaviour final : public ResolvablePromptBehaviour<bool> {
 public:
  // Answers are ignored for this many seconds, because a question may appear by itself just as the person presses what
  // was there before.
  float secondsToSee = 0;

  void Event_Resolve(bool result);

  RECORD(BoolResolvablePromptBehaviour);

 private:
  void initialize() override;

  double cameAt = 0;
};

class IntResolvablePromptBehaviour final : public ResolvablePromptBehaviour<int> {
 public:
  RECORD(IntResolvablePromptBehaviour);
};

class StringResolvablePromptBehaviour final : public ResolvablePromptBehaviour<std::string> {
 public:
  RECORD(StringResolvablePromptBehaviour);
};

// Opens and closes a prompt with the BoolBlockingAnimation on its object, the top object of the prompt's template.
class PromptAnims : public PromptBehaviour<> {
 public:
  // Raised when the prompt has opened, and when it has closed.
  SceneEvent<> onOpen, onClose;

  virtual Steps<Wait> AnimateOpen() { return animate(this, true); }
  Steps<Wait> AnimateClose() { return animate(this, false); }

  RECORD(PromptAnims);

 private:
  static Steps<Wait> animate(Ref<PromptAnims> self, bool open);
};

// Options of a prompt. Belongs on the top object of the prompt's template.
class PromptOptions final : public Component {
 public:
  // Whether input is blocked while the prompt opens and closes: see BlockInput(). For a banner, this is false.
  bool shouldBlockInputContext = true;

  RECORD(PromptOptions);
};

}  // namespace client::ui
