#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/ui/ui.h"

// What is asked, apart from how it looks. Whoever asks makes a prompt, has it displayed, and reads it afterwards.

namespace client::ui {

class IPrompt {
 public:
  virtual ~IPrompt() = default;

  // It has ended, by an answer or by being dismissed.
  bool Resolved() const { return resolved; }
  // Ends it without an answer; also called when its scene goes. A prompt that needs its answer does nothing.
  virtual void Dismiss() {}

  // Whether a newcomer may open on top of it. Otherwise that waits until this one has closed.
  virtual bool YieldsTo(const IPrompt& /*newcomer*/) const { return false; }
  // Whether any newcomer dismisses it.
  virtual bool DismissOnYield() const { return false; }

  // Its template is the one that matches the name of its class and these flavours best.
  std::vector<std::string> TemplateLookupTags;
  // Published to the subscribers of its template, if there is any.
  DataCompositionPtr PromptData;
  // Its template has fully opened.
  bool TheySeenMe = false;

 protected:
  void markResolved() { resolved = true; }

 private:
  bool resolved = false;
};
using PromptPtr = std::shared_ptr<IPrompt>;

// A prompt that can't always be left by its Back button.
class IDynamicBackPrompt {
 public:
  virtual ~IDynamicBackPrompt() = default;
  virtual bool CanBack() const = 0;
};

// Asks nothing: it is only put away.
class DismissablePrompt : public IPrompt {
 public:
  void Dismiss() override { markResolved(); }
};

template <class T>
class ResolvablePrompt : public IPrompt {
 public:
  // T's default value until it is resolved.
  T Result{};

  virtual void Resolve(T result) {
    Result = std::move(result);
    markResolved();
  }
};

// The choices are for its template to offer; the answer isn't held against them.
template <class T>
class ChoicePrompt : public ResolvablePrompt<T> {
 public:
  explicit ChoicePrompt(std::vector<T> choices) : ValidChoices(std::move(choices)) {}

  const std::vector<T> ValidChoices;
};

}  // namespace client::ui
