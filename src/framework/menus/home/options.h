#pragma once

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::menus {

class OptionsMenuRenderer final : public DialogRenderer {
 public:
  // Quits and deletes everything that the program has stored on this device, if the user confirms it.
  void RemoveEverything();

  RECORD(OptionsMenuRenderer);

 private:
  RoutineHandle asking;
};

}  // namespace framework::menus
