/*
 * Turns prompts into commands that a flow can wait for. displayIn() hands the prompt to the
 * prompter of its scope and polls until the display has ended. SpinnerCommand builds on this: it
 * displays a spinner, runs the given steps, stops the spinner and waits until it has closed.
 */
#include "client/shell/prompts/display_prompt.h"

#include <utility>

#include "client/shell/prompts/prompter.h"
#include "foundation/commands/command_util.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::shell {
namespace {

Steps<Wait> displayIn(KavonModalScope scope, PromptPtr prompt, KavonPromptDisplayData displayData) {
  KavonGenericPrompter* prompter = KavonGenericPrompter::For(scope);
  if (!prompter) {
    LogError("No such prompter exists with scope {} for displaying prompts in scene {}", EnumUtil::ToString(scope),
             Scenes::Main().Active().Name());
    co_return;
  }
  const RoutineHandle display = prompter->Prompt(prompt, displayData);
  // If this command is dropped, nobody waits for the answer, so an open prompt is removed. One that is already resolved
  // still closes by itself.
  const Subscription asking(prompt.get(), [display](const IPrompt* question) {
    // This also runs when the command ends normally. By then the display has ended.
    if (!question->Resolved()) display.Stop();
  });
  // Checks in each frame whether the prompt has closed. If this yielded `display` instead, the wait couldn't be
  // interrupted.
  while (!display.Ended()) co_yield NextFrame{};
}

class SpinnerCommand final : public IFailable {
 public:
  SpinnerCommand(RoutinePtr steps, KavonModalScope scope, std::shared_ptr<Spinner> spinner, bool waitForDisplayed)
      : steps(std::move(steps)), scope(scope), spinner(std::move(spinner)), waitForDisplayed(waitForDisplayed) {}

  // The result is that of the steps alone. A spinner that couldn't be shown doesn't make the
  // command fail.
  ErrorInfo Status() const override { return StatusOf(steps); }

 private:
  Steps<Wait> execute() override {
    // Stops the spinner even if the steps throw or this command is dropped, because the
    // subscription ends with the routine.
    Subscription spinning(spinner.get(), [stopped = spinner](void*) { stopped->Stop(); });
    const RoutineHandle display = Execute(DisplayKavonPrompt(scope, spinner));
    while (waitForDisplayed && !spinner->TheySeenMe && !display.Ended()) co_yield NextFrame{};
    co_yield steps;
    // Stops the spinner now. Without this, the loop below would wait for a spinner that nobody has
    // told to close.
    spinning.reset();
    while (!display.Ended()) co_yield NextFrame{};
  }

  const RoutinePtr steps;
  const KavonModalScope scope;
  const std::shared_ptr<Spinner> spinner;
  const bool waitForDisplayed;
};

}  // namespace

CommandPtr DisplayKavonPrompt(KavonModalScope scope, PromptPtr prompt, KavonPromptDisplayData displayData) {
  return AsCommand(displayIn(scope, std::move(prompt), displayData));
}

FailablePtr ShowSpinnerWhile(RoutinePtr steps, KavonModalScope scope, std::shared_ptr<Spinner> spinner,
                             bool waitForDisplayed) {
  if (!spinner) spinner = std::make_shared<Spinner>();
  return std::make_shared<SpinnerCommand>(Required(std::move(steps)), scope, std::move(spinner), waitForDisplayed);
}

FailableDecorator WithSpinner(KavonModalScope scope, std::shared_ptr<Spinner> spinner, bool waitForDisplayed) {
  // A null spinner is captured as null, so each use of the decorator makes a new one. A given
  // spinner is shared by all uses.
  return {[=](RoutinePtr steps) { return ShowSpinnerWhile(std::move(steps), scope, spinner, waitForDisplayed); }};
}

}  // namespace client::shell
