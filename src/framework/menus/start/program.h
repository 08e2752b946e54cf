#pragma once

#include "client/menus/startup/client.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// What sets this program apart from the game.
inline constexpr Program OwnProgram{
    .registerRooms = RegisterFramework, .firstScene = "framework/intro", .texts = "framework/Localization"};

// It has folders of its own, so nothing that a player of the game has saved can be touched.
inline DeviceSettings OwnDevice() {
  return {.platform = PlatformKind::Linux, .product = "Vorn Framework", .package = "vorn-framework"};
}

}  // namespace framework::menus
