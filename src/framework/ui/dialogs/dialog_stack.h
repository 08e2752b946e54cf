#pragma once

#include <string_view>
#include <vector>

#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::ui {

// The service above all dialogs. It keeps those that show together apart in depth: each stands nearer than the one
// before it.
class DialogRendererStack final : public Component {
 public:
  // How far each is from the next.
  float stackZBuffer = -500;

  Steps<Wait> ShowOnStack(Ref<DialogRenderer> dialog);
  // Also for a dialog that isn't on it.
  Steps<Wait> HideOnStack(Ref<DialogRenderer> dialog);

  // The one that the child of this name has; none where there is no such child.
  DialogRenderer* Named(std::string_view name) const;

  RECORD(DialogRendererStack);

 private:
  std::vector<Ref<DialogRenderer>> dialogs;
};

}  // namespace framework::ui
