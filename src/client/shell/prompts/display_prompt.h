#pragma once

#include <memory>

#include "client/shell/prompts/modal_scope.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/decorators.h"

// How a flow asks the user something:
//
//   const auto question = std::make_shared<ConfirmOrDenyPrompt>("menu.quit.question");
//   co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
//   if (question->Result) ...

namespace client::shell {

// Shows a prompt. The command completes when the prompt has been resolved and has disappeared. If the steps that wait
// for the command are dropped, an open prompt disappears at once.
//
// The command also completes if the prompter drops the prompt because the scene is left, or if there is no prompter or
// no template for the prompt, which is logged as an error. The prompt may then still be unresolved.
CommandPtr DisplayKavonPrompt(KavonModalScope scope, PromptPtr prompt, KavonPromptDisplayData displayData = {});

// Shows a spinner while `steps` run, and closes it however they end. The command completes when the spinner has closed,
// and has the status of `steps`. If `waitForDisplayed` is true, `steps` only begin when the spinner has opened, or when
// it can't be shown.
FailablePtr ShowSpinnerWhile(RoutinePtr steps, KavonModalScope scope, std::shared_ptr<Spinner> spinner = nullptr,
                             bool waitForDisplayed = false);

// Like ShowSpinnerWhile() in a pipe: `login | InterruptAfter(30) | WithSpinner(KavonModalScope::Curtain, spinner)`.
FailableDecorator WithSpinner(KavonModalScope scope, std::shared_ptr<Spinner> spinner = nullptr,
                              bool waitForDisplayed = false);

}  // namespace client::shell
