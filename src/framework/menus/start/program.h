#pragma once

#include "client/menus/startup/client.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// The program "Vorn Framework" runs the same client as the game. It differs from the game in these settings.
inline constexpr Program OwnProgram{
    .registerRooms = RegisterFramework, .firstScene = "framework/intro", .texts = "framework/Localization"};

// Gives this program folders of its own, so that it can't touch anything that a player of the game has saved.
inline DeviceSettings OwnDevice() {
  return {.platform = PlatformKind::Linux, .product = "Vorn Framework", .package = "vorn-framework"};
}

}  // namespace framework::menus
