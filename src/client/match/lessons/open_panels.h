#pragma once

#include <functional>

#include "client/match/match.h"
#include "client/ui/prompts/prompt_behaviour.h"

// The pages, piles and questions that stand over the table, as a lesson deals with them.

namespace client::match {

// The top of a prompt's template.
using Panel = DismissablePromptBehaviour;
using PromptTest = std::function<bool(const IPrompt&)>;

template <class T>
bool IsPromptOf(const IPrompt& prompt) {
  return dynamic_cast<const T*>(&prompt);
}

// The front-most one that has fully opened and isn't closing; or none.
Panel* FindOpenPanel(const PromptTest& test);
bool IsOpen(const Ref<Panel>& panel);

// The player can't close it while the answer is held.
[[nodiscard]] Subscription KeepOpen(Panel& panel);

}  // namespace client::match
