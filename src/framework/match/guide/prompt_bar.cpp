/*
 * Shows a sentence and buttons for a step of a question, and passes the player's click on to the
 * scene and the rules. When a step is entered, AskInPromptBar lets PromptsForQuestions choose a
 * row, which PromptRenderer shows; when the step is left, it waits until the bar has slid out. A
 * click sets Accepted or Cancelled and raises OnClicked once, and answer() reads the flag, resets
 * it and listens again. `runningShow` and `hiding` keep the two slides from overlapping.
 */
#include "framework/match/guide/prompt_bar.h"

#include <algorithm>
#include <utility>

#include "client/match/nodes/selection.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "framework/match/guide/client_triggers.h"
#include "framework/match/selection/node_command.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

constexpr double slideSeconds = 0.3;

// Only a missing text hides the button: an empty one leaves it visible with a blank label. Without
// a button, the label isn't touched.
void offer(Button* button, Label* label, const std::optional<std::string>& text) {
  if (!button) return;
  button->Object().SetActive(text.has_value());
  label->SetText(text.value_or(""));
}

// An empty key means that the row doesn't want this button, which offer() then hides.
std::optional<std::string> wordsOf(const std::string& key) {
  return key.empty() ? std::nullopt : std::optional(L::LT(key));
}

// Shows the prompt bar during one step of a question. At the end of the step, the bar slides out before it slides in
// again for the next step.
class AskInPromptBar final : public SelectionCommand {
 public:
  using SelectionCommand::SelectionCommand;

 private:
  Steps<Wait> enterFromAdvance() override {
    if (auto* prompts = Finder::TryFind<PromptsForQuestions>(); prompts && Node()) prompts->Ask(*Node());
    // Ends without waiting for the bar to slide in, so the step isn't held up.
    co_return;
  }
  Steps<Wait> exitFromAdvance() override {
    if (auto* bar = Finder::TryFind<PromptRenderer>()) co_yield Each(bar->Hide());
  }
};

}  // namespace

void PromptRenderer::onStart() {
  promptText->SetText("");
  // Applies the player's setting at the start. It drives "OnScreen", which is separate from the
  // "active" that slides the bar in and out.
  ShowPrompts(Prefs().ShowPrompts.Get());
}

void PromptRenderer::ShowPrompts(bool isOn) { animator->SetBool("OnScreen", isOn); }

void PromptRenderer::Show(std::string prompt, std::optional<std::string> okText,
                          std::optional<std::string> cancelText) {
  OnClicked.Clear();  // earlier listeners wait for an answer to the previous prompt
  Start(appear(std::move(prompt), std::move(okText), std::move(cancelText)));
}

Steps<Wait> PromptRenderer::appear(std::string prompt, std::optional<std::string> okText,
                                   std::optional<std::string> cancelText) {
  // Lets a bar that is sliding out finish, or disappear() would switch off the object that is
  // shown here.
  if (!hiding.Ended()) co_yield hiding;
  runningShow = true;
  promptText->SetText(prompt);
  offer(okButton.Get(), okButtonText.Get(), okText);
  offer(cancelButton.Get(), cancelButtonText.Get(), cancelText);
  buttonBox->SetActive(okText || cancelText);
  animator->Object().SetActive(true);
  animator->SetBool("active", true);
  co_yield Seconds{slideSeconds};
  runningShow = false;
  ShowPrompts(true);
}

Steps<Wait> PromptRenderer::Hide() {
  // During the slide in, the bar already belongs to a new prompt, so leaving the old step must not
  // take it away.
  if (runningShow || !animator->Object().ActiveSelf()) co_return;
  OnClicked.Clear();
  ResetClicks();
  // Run disappear() on this component, because the caller may be destroyed before it ends.
  if (hiding.Ended()) hiding = Start(disappear());
  // All callers wait for the same slide: a second call during it doesn't start another.
  co_yield hiding;
}

Steps<Wait> PromptRenderer::disappear() {
  animator->SetBool("active", false);
  co_yield Seconds{slideSeconds};
  animator->Object().SetActive(false);
}

void PromptRenderer::clicked(bool& answer) {
  // A click ends the protection of the slide in, so that a listener can call Hide() at once.
  runningShow = false;
  // Clicks on a bar that is sliding out don't count.
  if (!hiding.Ended()) return;
  answer = true;
  // Takes the listeners out before raising them, so that a listener can listen again for the next
  // click without being removed or called twice.
  const runtime::Event<> listeners = std::exchange(OnClicked, {});
  listeners.Raise();
}

// A step's own prompt hides the question's, even if only the latter has a row. A row with a pile
// and `atLeast` 2 is passed over while the pile has one child, and a later row for the same prompt
// can serve as the fallback.
void PromptsForQuestions::Ask(const SelectionNode& node) {
  const auto prompt = node.Prompt() ? node.Prompt() : node.Root().Prompt();
  const auto row = std::ranges::find_if(rows, [&](const Row& each) {
    return prompt && prompt->HasId(each.prompt) &&
           (each.pile.empty() || PileHolds(each.pile, each.atLeast).Satisfied());
  });
  if (row == rows.end()) return;
  auto& bar = Finder::FindOrThrow<PromptRenderer>();
  bar.Show(L::LT(row->text), wordsOf(row->ok), wordsOf(row->cancel));
  // Must come after Show(), which clears OnClicked. The listener keeps a pointer into `rows`, so
  // `rows` must not change while the bar waits for a click.
  answers = bar.OnClicked.Listen([this, asked = &*row] { answer(*asked); });
}

void PromptsForQuestions::answer(const Row& row) {
  auto& bar = Finder::FindOrThrow<PromptRenderer>();
  // Read before the reset, which clears both flags so that the next click starts afresh. This
  // listener must be in place before the row's events are raised, because these may hide the bar
  // or show another prompt, which removes it.
  const bool accepted = bar.Accepted;
  bar.ResetClicks();
  // The bar stays, and its buttons may be clicked again.
  answers = bar.OnClicked.Listen([this, &row] { answer(row); });
  (accepted ? row.onOk : row.onCancel).Raise();
  // The rules see the choice as a number: 0 for the ok button, 1 for cancel.
  if (auto* responses = Finder::TryFind<ClientEventResponses>())
    responses->Respond(CustomChoiceTrigger(row.prompt, accepted ? 0 : 1));
}

// Makes the prompt bar appear during the kinds of steps below, which occur in the turn that the lesson "Guide" teaches.
// Some of these steps have the kind "".
void RegisterPromptBar() {
  SelectionNodeCommands().Register<AskInPromptBar>(
      {"", "BasicEntityList", "ChooseClearingToMoveTo", "EntityListTargetInformation"});
}

DESCRIBE_RECORD(PromptRenderer, void, MEMBER(animator, "animator"), MEMBER(promptText, "promptText"),
                MEMBER(okButtonText, "okButtonText"), MEMBER(cancelButtonText, "cancelButtonText"),
                MEMBER(okButton, "okButton"), MEMBER(cancelButton, "cancelButton"), MEMBER(buttonBox, "buttonBox"),
                OPERATION(OkClicked, "OkClicked"), OPERATION(CancelClicked, "CancelClicked"))
DESCRIBE_RECORD(PromptsForQuestions::Row, void, MEMBER(prompt, "prompt"), MEMBER(text, "text"), MEMBER(ok, "ok"),
                MEMBER(cancel, "cancel"), MEMBER(pile, "pile"), MEMBER(atLeast, "atLeast"), MEMBER(onOk, "onOk"),
                MEMBER(onCancel, "onCancel"))
DESCRIBE_RECORD(PromptsForQuestions, void, MEMBER(rows, "rows"))

}  // namespace framework::match
