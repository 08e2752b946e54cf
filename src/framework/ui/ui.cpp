#include "framework/ui/ui.h"

#include "framework/ui/cards/register.h"

namespace framework::ui {

void RegisterFrameworkUi() {
  RegisterUi();
  RegisterCardViews();
}

}  // namespace framework::ui
