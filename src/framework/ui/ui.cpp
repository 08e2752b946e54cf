#include "framework/ui/ui.h"

#include "framework/ui/assets/register.h"
#include "framework/ui/cards/register.h"
#include "framework/ui/dialogs/register.h"
#include "framework/ui/magnifier/register.h"
#include "framework/ui/paths/register.h"
#include "framework/ui/pointing/register.h"

namespace framework::ui {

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
