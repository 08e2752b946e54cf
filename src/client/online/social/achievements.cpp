#include "client/online/social/achievements.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene_object.h"

namespace client::online {

void EngineSocialProvider::Initialize() {
  if (initialized) return;
  if (!service) {
    initialized = true;
    return;
  }
  service->SignIn([self = Ref<EngineSocialProvider>(this)](bool success) {
    if (!self) return;
    self->userLoggedIn = success;
    if (success)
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
  service->LoadAchievements([self = Ref<EngineSocialProvider>(this)](const auto& achievements) {
    if (!self) return;
    self->completedAchievements.clear();
    for (const auto& [id, completed] : achievements)
      if (completed) self->completedAchievements.insert(id);
    self->initialized = true;
  });
}

void EngineSocialProvider::ReportProgress(const std::string& id, double percent) {
  if (!service || !initialized || IsCompleted(id)) return;
  service->ReportProgress(id, percent, [self = Ref<EngineSocialProvider>(this), id, percent](bool success) {
    if (self && success && percent >= CompletedProgress) self->completedAchievements.insert(id);
  });
}

void EngineSocialProvider::ShowAchievementUI() {
  if (service) service->ShowAchievements();
}

void AchievementsButton::Event_ViewAchievements() { Finder::FindOrThrow<EngineSocialProvider>().ShowAchievementUI(); }

void AchievementsButton::onAwake() {
  provider = Finder::TryFind<EngineSocialProvider>();
  onUpdate();
}

void AchievementsButton::onUpdate() {
  if (settled) return;
  settled = provider && provider->Initialized();
  enabledObject->SetActive(settled && provider->UserLoggedIn() &&
                           std::ranges::count(platforms, Device::Main().facts.platform) > 0);
}

// clang-format off
DESCRIBE_RECORD(EngineSocialProvider, void)
DESCRIBE_RECORD(AchievementsButton, void,
                MEMBER(platforms, "platforms"),
                MEMBER(enabledObject, "enabledObject"),
                OPERATION(Event_ViewAchievements, "Event_ViewAchievements"))
// clang-format on

}  // namespace client::online
