#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/ui/ui.h"

// A prompt says what is asked, not how it looks. Create one, have it displayed, and read the answer from it afterwards.

namespace client::ui {

class IPrompt {
 public:
  virtual ~IPrompt() = default;

  // Returns whether the prompt was answered or dismissed.
  bool Resolved() const { return resolved; }
  // Ends the prompt without an answer. Also called when its scene ends. Does nothing for a prompt that needs its
  // answer.
  virtual void Dismiss() {}

  // Returns whether `newcomer` may open on top of this prompt. Otherwise, it waits until this one has closed.
  virtual bool YieldsTo(const IPrompt& /*newcomer*/) const { return false; }
  // Returns whether this prompt is dismissed when any other wants to open.
  virtual bool DismissOnYield() const { return false; }

  // These tags and the name of the prompt's class determine which template displays the prompt: see
  // TemplateByFlavorLookup.
  std::vector<std::string> TemplateLookupTags;
  // The data for the subscribers in the prompt's template, or nullptr.
  DataCompositionPtr PromptData;
  // Whether the prompt's template has fully opened.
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

// A prompt that asks nothing, and is only dismissed.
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

// A prompt with a list of answers that the user can choose from. Resolve() doesn't check that the answer is in the
// list.
template <class T>
class ChoicePrompt : public ResolvablePrompt<T> {
 public:
  explicit ChoicePrompt(std::vector<T> choices) : ValidChoices(std::move(choices)) {}

  const std::vector<T> ValidChoices;
};

}  // namespace client::ui
