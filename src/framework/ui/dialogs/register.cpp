/*
 * Passes the component types of the dialogs to the component registry in one call, as its template
 * arguments.
 */
#include "framework/ui/dialogs/dialog_canvas.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterDialogs() {
  components::Register<DialogRenderer, ClickShield, DialogRendererStack, CanvasInteractionController, ModalDialog,
                       FoldedPart>();
}

}  // namespace framework::ui
