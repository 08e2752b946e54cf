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
  // Whether it has, however it went.
  bool Initialized() const { return initialized; }

  // Nothing is told before it is initialized, or of an achievement that the store has as completed.
  void UnlockAchievement(const std::string& id);

  RECORD(EngineSocialProvider);

 private:
  void loadAchievements();

  std::set<std::string> completedAchievements;
  bool initialized = false;
};

}  // namespace client::online
