#pragma once

#include <string>
#include <utility>

#include "client/ui/prompts/prompt.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

// The components of a prompt's template that know the prompt. They get it after they have awoken and before they
// start, if their object is active then.

namespace client::ui {

// All of a PromptBehaviour that doesn't depend on the class of its prompt.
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
  // None before it has one, and when that is of another class.
  T* Prompt() const { return dynamic_cast<T*>(this->prompt.get()); }
};

// Lets the buttons of a template dismiss its prompt: {"object": "/", "call": "Event_Dismiss"}. Not while it is
// disabled.
class DismissablePromptBehaviour : public PromptBehaviour<> {
 public:
  void Event_Dismiss();

  RECORD(DismissablePromptBehaviour);
};

// Lets them answer it: {"object": "/", "call": "Event_Resolve", "argument": true}. The first answer counts.
template <class T>
class ResolvablePromptBehaviour : public PromptBehaviour<ResolvablePrompt<T>> {
 public:
  void Event_Resolve(T result) {
    if (auto* asked = this->Prompt(); asked && !asked->Resolved()) asked->Resolve(std::move(result));
  }
};

class BoolResolvablePromptBehaviour final : public ResolvablePromptBehaviour<bool> {
 public:
  // For so long no answer counts: a question may come by itself just as somebody presses what stood there.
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

// At the top of a template: opens and closes it by the BoolBlockingAnimation beside it.
class PromptAnims : public PromptBehaviour<> {
 public:
  // When it has opened, and when it has closed.
  SceneEvent<> onOpen, onClose;

  virtual Steps<Wait> AnimateOpen() { return animate(this, true); }
  Steps<Wait> AnimateClose() { return animate(this, false); }

  RECORD(PromptAnims);

 private:
  static Steps<Wait> animate(Ref<PromptAnims> self, bool open);
};

// At the top of a template, such as a banner's, that leaves keys and gamepads alone while it opens and closes.
class PromptOptions final : public Component {
 public:
  bool shouldBlockInputContext = true;

  RECORD(PromptOptions);
};

}  // namespace client::ui
