#pragma once

#include <string>

#include "client/menus/startup/console.h"
#include "framework/menus/menus.h"
#include "platform/scene/components.h"

namespace framework::menus {

// What the console of this program knows beside the game's words. It is about the game server.
//
//   quests          has it add the day's quests to the user's achievements
//   card ID         tells what is known of a card
//   forget card ID  takes it out of what is known, so that the next session asks for all cards anew
class ServerWords final : public Component, public components::BuiltIn, public client::menus::IConsoleWords {
 public:
  bool Run(const std::string& word) override;
};

}  // namespace framework::menus
