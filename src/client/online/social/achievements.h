#pragma once

#include <set>
#include <string>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::online {

// Tells the store that the program came from of the player's achievements, through the device's GameService.
class EngineSocialProvider final : public Component {
 public:
  // Begins to sign the player in there, unless that has been tried to its end.
  void Initialize();
  // The same once more.
  void Reinitialize();
  // Whether it has, however it went.
  bool Initialized() const { return initialized; }
  // Whether the store knows the player.
  bool UserLoggedIn() const { return userLoggedIn; }

  bool IsCompleted(const std::string& id) const { return completedAchievements.contains(id); }
  // In percent: only all of it completes the achievement. Nothing is told before it is initialized, or of one that the
  // store has as completed.
  void ReportProgress(const std::string& id, double percent);
  void UnlockAchievement(const std::string& id) { ReportProgress(id, 100); }
  // The store's own screen.
  void ShowAchievementUI();

  RECORD(EngineSocialProvider);

 private:
  void loadAchievements();

  std::set<std::string> completedAchievements;
  bool initialized = false;
  bool userLoggedIn = false;
};

}  // namespace client::online
