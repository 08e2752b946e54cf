#pragma once

#include <memory>

#include "client/shell/prompts/modal_scope.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/decorators.h"

// How a flow asks:
//
//   const auto question = std::make_shared<ConfirmOrDenyPrompt>("menu.quit.question");
//   co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
//   if (question->Result) ...

namespace client::shell {

// Shows a prompt, and completes when that has been resolved and its template is gone. It also completes, and the prompt
// may then be unresolved, when the scene is left, or with an error in the log when there is no prompter or no template.
// Where the steps that wait for it are dropped, an open prompt goes at once.
CommandPtr DisplayKavonPrompt(KavonModalScope scope, PromptPtr prompt, KavonPromptDisplayData displayData = {});

// Shows a spinner for as long as steps run, however they end. It completes when the spinner has closed, with the status
// of the steps. With `waitForDisplayed` they begin only when the spinner has opened, or has turned out not to.
FailablePtr ShowSpinnerWhile(RoutinePtr steps, KavonModalScope scope, std::shared_ptr<Spinner> spinner = nullptr,
                             bool waitForDisplayed = false);

// The same in a pipe: `login | InterruptAfter(30) | WithSpinner(KavonModalScope::Curtain, spinner)`.
FailableDecorator WithSpinner(KavonModalScope scope, std::shared_ptr<Spinner> spinner = nullptr,
                              bool waitForDisplayed = false);

}  // namespace client::shell
