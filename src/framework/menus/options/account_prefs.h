#pragma once

#include "framework/menus/menus.h"
#include "framework/online/account/server_settings.h"

namespace framework::menus {

// The settings that follow the user's account to every device. The game server knows them by these numbers.
struct AccountPrefsTable {
  BoolServerSettingDefinition MessageOfTheDay{"account.messageOfTheDay", 1, true};
  BoolServerSettingDefinition CountNotices{"account.countNotices", 2, true};
};
AccountPrefsTable& AccountPrefs();

}  // namespace framework::menus
