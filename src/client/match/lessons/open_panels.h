#pragma once

#include <functional>

#include "client/match/match.h"
#include "client/ui/prompts/prompt_behaviour.h"

// Lets lessons find the pages, piles and questions that are open over the table, and keep them open.

namespace client::match {

// The component at the top of a prompt's template.
using Panel = DismissablePromptBehaviour;
using PromptTest = std::function<bool(const IPrompt&)>;

template <class T>
bool IsPromptOf(const IPrompt& prompt) {
  return dynamic_cast<const T*>(&prompt);
}

// Returns the front-most panel that passes the test, has fully opened and isn't closing; or nullptr.
Panel* FindOpenPanel(const PromptTest& test);
bool IsOpen(const Ref<Panel>& panel);

// The player can't close the panel while the returned Subscription exists.
[[nodiscard]] Subscription KeepOpen(Panel& panel);

}  // namespace client::match
