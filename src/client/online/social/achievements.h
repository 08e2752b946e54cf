#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "platform/device/facts.h"
#include "runtime/component.h"

namespace client::online {

// The game service of the store that the program came from. It calls back in the main loop.
class IStoreGameService {
 public:
  struct Achievement {
    std::string id;
    bool completed = false;
  };

  virtual ~IStoreGameService() = default;
  virtual void SignIn(std::function<void(bool success)> done) = 0;
  virtual void LoadAchievements(std::function<void(const std::vector<Achievement>&)> done) = 0;
  virtual void ReportProgress(const std::string& id, double percent, std::function<void(bool success)> done) = 0;
  virtual void ShowAchievements() = 0;
};

// Tells the store of the player's achievements. Where the program came from no store, it is initialized with nobody
// signed in, and tells nobody.
class EngineSocialProvider final : public Component {
 public:
  static constexpr double CompletedProgress = 100;

  void SetService(std::shared_ptr<IStoreGameService> newService) { service = std::move(newService); }

  // Begins to sign the player in, unless that has been tried to its end. The second tries anew.
  void Initialize();
  void Reinitialize();
  // Whether the attempt has ended, and whether well.
  bool Initialized() const { return initialized; }
  bool UserLoggedIn() const { return userLoggedIn; }

  bool IsCompleted(const std::string& id) const { return completedAchievements.contains(id); }
  // Nothing is told before it is initialized, or of an achievement that is completed.
  void ReportProgress(const std::string& id, double percent);
  void UnlockAchievement(const std::string& id) { ReportProgress(id, CompletedProgress); }
  void ShowAchievementUI();

  RECORD(EngineSocialProvider);

 private:
  void loadAchievements();

  std::shared_ptr<IStoreGameService> service;
  std::set<std::string> completedAchievements;
  bool initialized = false;
  bool userLoggedIn = false;
};

// Shows a button for the store's achievements on the platforms that have them, once the player is signed in there.
class AchievementsButton final : public Component {
 public:
  std::vector<PlatformKind> platforms;
  Ref<SceneObject> enabledObject;

  void Event_ViewAchievements();

  RECORD(AchievementsButton);

 private:
  void onAwake() override;
  void onUpdate() override;

  Ref<EngineSocialProvider> provider;
  bool settled = false;
};

}  // namespace client::online
