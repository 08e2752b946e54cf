#pragma once

#include "framework/menus/menus.h"
#include "framework/online/account/server_settings.h"

namespace framework::menus {

// What follows a person's account to every device. The numbers stand in the game server's records.
struct AccountPrefsTable {
  BoolServerSettingDefinition MessageOfTheDay{"account.messageOfTheDay", 1, true};
  BoolServerSettingDefinition CountNotices{"account.countNotices", 2, true};
};
AccountPrefsTable& AccountPrefs();

}  // namespace framework::menus
