/*
 * Blocks a canvas while modal dialogs are shown. A modal dialog watches its view model and holds a
 * subscription as long as it is showing. The controller counts these subscriptions, so of two open
 * dialogs, closing one leaves the canvas blocked.
 */
#include "framework/ui/dialogs/dialog_canvas.h"

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/ui/navigation/input_context.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {

Subscription CanvasInteractionController::AddDialog() {
  count(1);
  // Holds a Ref instead of a plain pointer, because the dialog's subscription may outlive the
  // controller.
  return Subscription(this, [canvas = Ref<CanvasInteractionController>(this)](void*) {
    if (canvas) canvas->count(-1);
  });
}

void CanvasInteractionController::count(int change) {
  modalCount += change;
  GetComponentForced<CanvasGroup>(Object()).interactable = modalCount == 0;
  // While the canvas was disabled, keys and gamepads couldn't return to what they had selected on it.
  auto* contexts = FindOnEventSystem<InputContextManager>();
  if (modalCount == 0 && contexts && !SelectedControl()) contexts->ReturnToSelection();
}

// Runs on changes of the model, so it checks `modal` to count the dialog only once. Without a
// controller, `modal` stays empty and the next change tries again.
void ModalDialog::dirtyUpdate() {
  if (!Model()->IsShowing()) {
    modal = nullptr;
  } else if (!modal) {
    if (auto* canvas = Finder::TryFind<CanvasInteractionController>()) modal = canvas->AddDialog();
  }
}

void ModalDialog::Event_Back() { OrThrow(Object().Find<DialogRenderer>()).ReactToBackKey(); }

DESCRIBE_RECORD(CanvasInteractionController, void)
DESCRIBE_RECORD(ModalDialog, void, OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(FoldedPart, void, MEMBER(part, "part"))

}  // namespace framework::ui
