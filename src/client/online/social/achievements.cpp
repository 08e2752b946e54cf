#include "client/online/social/achievements.h"

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "runtime/ref.h"

namespace client::online {
namespace {

GameService& storeService() { return *Device::Main().bridge.gameService; }

}  // namespace

void EngineSocialProvider::Initialize() {
  if (initialized) return;
  storeService().SignIn([self = Ref<EngineSocialProvider>(this)](const auto& player) {
    if (!self) return;
    if (player)
      self->loadAchievements();
    else
      self->initialized = true;
  });
}

void EngineSocialProvider::loadAchievements() {
  storeService().LoadAchievements([self = Ref<EngineSocialProvider>(this)](const auto& achievements) {
    if (!self) return;
    for (const auto& [id, completed] : achievements)
      if (completed) self->completedAchievements.insert(id);
    self->initialized = true;
  });
}

void EngineSocialProvider::UnlockAchievement(const std::string& id) {
  if (!initialized || completedAchievements.contains(id)) return;
  storeService().ReportProgress(id, /*percent=*/100, [self = Ref<EngineSocialProvider>(this), id](bool accepted) {
    if (self && accepted) self->completedAchievements.insert(id);
  });
}

DESCRIBE_RECORD(EngineSocialProvider, void)

}  // namespace client::online
