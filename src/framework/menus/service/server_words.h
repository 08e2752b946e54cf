#pragma once

#include <vector>

#include "client/menus/startup/console.h"
#include "framework/menus/menus.h"
#include "platform/scene/components.h"

namespace framework::menus {

// Adds commands about the game server to those that the game's console has.
class ServerWords final : public Component, public client::menus::IConsoleWords {
 public:
  std::vector<client::menus::ConsoleWord> Words() override;
};

}  // namespace framework::menus
