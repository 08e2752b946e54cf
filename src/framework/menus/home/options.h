#pragma once

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::menus {

class OptionsMenuRenderer final : public DialogRenderer {
 public:
  // Asks first: the program then ends, and its next start is a first start.
  void RemoveEverything();

  RECORD(OptionsMenuRenderer);

 private:
  RoutineHandle asking;
};

}  // namespace framework::menus
