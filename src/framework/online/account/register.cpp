/*
 * Registers the folder's two services, and those of its messages that the server sends to the
 * program.
 */
#include "framework/online/account/achievements.h"
#include "framework/online/account/server_settings.h"
#include "platform/scene/components.h"

namespace framework::online {

void RegisterAccount() {
  components::Register<AchievementStatuses, ServerSettingStorage>();
  classes::Register<AchievementCompleted, AchievementProgress, ListAchievements>();
}

}  // namespace framework::online
