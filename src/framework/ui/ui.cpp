#include "framework/ui/ui.h"

#include "framework/ui/assets/register.h"

namespace framework::ui {

void RegisterFrameworkUi() {
  RegisterUi();
  RegisterOnline();
  RegisterPublishedAssets();
}

}  // namespace framework::ui
