#pragma once

#include <string>
#include <string_view>

#include "framework/menus/menus.h"

namespace framework::menus {

// Where the program begins: `framework --from=Cards` opens that dialog of the home screen, and "Playmat" a match.
enum class BootstrapDestination { MainMenu, Playmat, Other };

struct Bootstrap {
  static constexpr std::string_view Option = "--from=";
  // As the command line has it.
  static Bootstrap Read();

  BootstrapDestination Destination = BootstrapDestination::MainMenu;
  std::string dialog;

  // Once the home screen is there. It tells the log of a dialog that doesn't exist, and stays there.
  void Continue() const;
};

}  // namespace framework::menus
