#include "framework/ui/ui.h"

#include "framework/ui/dialogs/register.h"

namespace framework::ui {

void RegisterFrameworkUi() {
  RegisterUi();
  RegisterDialogs();
}

}  // namespace framework::ui
