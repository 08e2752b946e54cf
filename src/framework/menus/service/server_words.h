#pragma once

#include <vector>

#include "client/menus/startup/console.h"
#include "framework/menus/menus.h"
#include "platform/scene/components.h"

namespace framework::menus {

// What the console of this program knows beside the game's words. It is about the game server.
class ServerWords final : public Component, public client::menus::IConsoleWords {
 public:
  std::vector<client::menus::ConsoleWord> Words() override;
};

}  // namespace framework::menus
