#include "framework/ui/ui.h"

#include "framework/ui/pointing/register.h"

namespace framework::ui {

void RegisterFrameworkUi() {
  RegisterUi();
  RegisterPointing();
}

}  // namespace framework::ui
