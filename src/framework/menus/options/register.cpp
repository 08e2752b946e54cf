#include "framework/menus/options/account_options.h"
#include "framework/menus/options/account_prefs.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterOptions() {
  components::Register<AccountSettingToggle, GameServerValidator, ServerAchievementList>();
  // Creates the settings, because content refers to them.
  AccountPrefs();
}

}  // namespace framework::menus
