#pragma once

#include <vector>

#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::ui {

// The service that keeps dialogs which show together apart in depth: each stands nearer than the one before it.
class DialogRendererStack final : public Component {
 public:
  // How far each is from the next.
  float stackZBuffer = -500;

  Steps<Wait> ShowOnStack(Ref<DialogRenderer> dialog);
  // Also for a dialog that isn't on it.
  Steps<Wait> HideOnStack(Ref<DialogRenderer> dialog);

  RECORD(DialogRendererStack);

 private:
  std::vector<Ref<DialogRenderer>> dialogs;
};

}  // namespace framework::ui
