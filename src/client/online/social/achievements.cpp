/*
 * Signs the player in to the store and then loads the completed achievements, each step starting
 * in the callback of the one before. `initialized` becomes true at the end of that chain, or when
 * the sign-in fails.
 */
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
    // The component may have been destroyed before the store answered.
    if (!self) return;
    self->userLoggedIn = player.has_value();
    if (player)
      self->loadAchievements();
    else
      self->initialized = true;
  });
}

void EngineSocialProvider::Reinitialize() {
  initialized = false;
  Initialize();
}

void EngineSocialProvider::loadAchievements() {
  storeService().LoadAchievements([self = Ref<EngineSocialProvider>(this)](const auto& achievements) {
    if (!self) return;
    // A repeated sign-in may bring another player, whose list replaces the old one.
    self->completedAchievements.clear();
    for (const auto& [id, completed] : achievements)
      if (completed) self->completedAchievements.insert(id);
    self->initialized = true;
  });
}

void EngineSocialProvider::ReportProgress(const std::string& id, double percent) {
  if (!initialized || IsCompleted(id)) return;
  storeService().ReportProgress(id, percent, [self = Ref<EngineSocialProvider>(this), id, percent](bool accepted) {
    // Recorded after the store accepts it, so a rejected report of 100 can be repeated; one of 50
    // leaves the achievement open.
    if (self && accepted && percent >= 100) self->completedAchievements.insert(id);
  });
}

void EngineSocialProvider::ShowAchievementUI() { storeService().ShowAchievements(); }

DESCRIBE_RECORD(EngineSocialProvider, void)

}  // namespace client::online
