#include "framework/ui/ui.h"

namespace framework::ui {

void RegisterFrameworkUi() { RegisterUi(); }

}  // namespace framework::ui
