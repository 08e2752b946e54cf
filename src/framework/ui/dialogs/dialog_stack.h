#pragma once

#include <string_view>
#include <vector>

#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::ui {

// The service that shows dialogs in front of each other: the more of them are visible, the nearer to the user is the
// next one. All dialogs must be below the object of this component.
class DialogRendererStack final : public Component {
 public:
  // The distance from one dialog to the next.
  float stackZBuffer = -500;

  Steps<Wait> ShowOnStack(Ref<DialogRenderer> dialog);
  // Hides a dialog, even if it isn't on the stack.
  Steps<Wait> HideOnStack(Ref<DialogRenderer> dialog);

  // Returns the dialog on or below the child of this name, or nullptr if there is none.
  DialogRenderer* Named(std::string_view name) const;

  RECORD(DialogRendererStack);

 private:
  std::vector<Ref<DialogRenderer>> dialogs;
};

}  // namespace framework::ui
