#include "framework/ui/ui.h"

namespace framework::ui {

// Each folder registers its own classes, in its register.cpp.
void RegisterDialogs();
void RegisterPublishedAssets();
void RegisterCardViews();
void RegisterPointing();
void RegisterMagnifier();
void RegisterPaths();

void RegisterFrameworkUi() {
  RegisterUi();
  RegisterDialogs();
  RegisterOnline();
  RegisterPublishedAssets();
  RegisterCardViews();
  RegisterPointing();
  RegisterMagnifier();
  RegisterPaths();
}

}  // namespace framework::ui
