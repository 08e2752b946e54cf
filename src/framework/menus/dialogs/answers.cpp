/*
 * Builds a button for each answer and reports which one was clicked. ask() fills the dialog,
 * Show() resets the previous outcome, and a click or Event_Cancel() closes the dialog and records
 * the new outcome, which WaitUntilResolved() polls for.
 */
#include "framework/menus/dialogs/answers.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

namespace framework::menus {

void AnswersDialog::ask(const std::string& question, const std::vector<std::string>& labels) {
  message->SetText(question);
  clicks.clear();
  DestroyAllChildren(*buttonParent);
  for (std::size_t answer = 0; answer < labels.size(); ++answer) {
    // With two templates, answers 0, 1 and 2 use templates 0, 1 and 1. At least one template is
    // needed: with none, size() - 1 wraps around to a huge number and at() throws.
    const TemplatePtr& look = actionButtonTemplates.at(std::min(answer, actionButtonTemplates.size() - 1));
    SceneObject& button = look->Instantiate(buttonParent.Get());
    button.SetName(std::to_string(answer));
    OrThrow(button.FindBelow<Label>(Inactive::Include)).SetText(labels[answer]);
    clicks.push_back(OrThrow(button.Find<Button>()).OnClick.Listen([this, answer] {
      GoBack();
      choose(answer);
    }));
  }
}

Steps<Wait> AnswersDialog::Show() {
  // Reset before showing, or WaitUntilResolved() would end at once with the outcome of the last
  // time.
  wasCanceled = false;
  clearResult();
  return DialogRenderer::Show();
}

Steps<Wait> AnswersDialog::WaitUntilResolved() {
  // The dialog may be destroyed between two frames, so the loop tests this reference before it
  // calls a method.
  const Ref<AnswersDialog> self = this;
  while (self && !isDialogResolved()) co_yield NextFrame{};
}

void AnswersDialog::Event_Cancel() {
  wasCanceled = true;
  GoBack();
}

DESCRIBE_RECORD(AnswersDialog, DialogRenderer, MEMBER(message, "message"),
                MEMBER(actionButtonTemplates, "actionButtonTemplates"), MEMBER(buttonParent, "buttonParent"),
                OPERATION(Event_Cancel, "Event_Cancel"))
DESCRIBE_RECORD(MultiResultDialogInt, AnswersDialog)

}  // namespace framework::menus
