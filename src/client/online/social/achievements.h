#pragma once

#include <set>
#include <string>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::online {

// Reports the player's achievements to the store from which the program came, through the device's GameService.
class EngineSocialProvider final : public Component {
 public:
  // Starts to sign the player in to the store, unless an earlier attempt has finished.
  void Initialize();
  // Like Initialize(), but even if an earlier attempt has finished.
  void Reinitialize();
  // Returns whether the sign-in has failed, or has succeeded and the achievements are loaded.
  bool Initialized() const { return initialized; }
  // Returns whether the player is signed in to the store.
  bool UserLoggedIn() const { return userLoggedIn; }

  bool IsCompleted(const std::string& id) const { return completedAchievements.contains(id); }
  // Reports progress in percent; 100 completes the achievement. Does nothing before Initialized(), or if the
  // achievement is completed already.
  void ReportProgress(const std::string& id, double percent);
  void UnlockAchievement(const std::string& id) { ReportProgress(id, 100); }
  // Opens the app store's own list of the player's achievements.
  void ShowAchievementUI();

  RECORD(EngineSocialProvider);

 private:
  void loadAchievements();

  std::set<std::string> completedAchievements;
  bool initialized = false;
  bool userLoggedIn = false;
};

}  // namespace client::online
