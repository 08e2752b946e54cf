#pragma once

#include <string>
#include <string_view>

#include "framework/menus/menus.h"

namespace framework::menus {

// Where the program begins: `framework --from=Cards` opens the dialog "Cards" of the home screen, and `--from=Playmat`
// leads into a match.
enum class BootstrapDestination { MainMenu, Playmat, Other };

struct Bootstrap {
  static constexpr std::string_view Option = "--from=";
  // Returns the destination given on the command line, or else the main menu.
  static Bootstrap Read();

  BootstrapDestination Destination = BootstrapDestination::MainMenu;
  std::string dialog;

  // Leads from the open home screen to the destination. If the dialog doesn't exist, logs an error, and the home screen
  // stays.
  void Continue() const;
};

}  // namespace framework::menus
