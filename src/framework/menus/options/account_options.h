#pragma once

#include <string>
#include <vector>

#include "client/core/data/versioned_view.h"
#include "client/ui/validation/validators.h"
#include "foundation/commands/finder.h"
#include "framework/menus/menus.h"
#include "framework/online/account/achievements.h"
#include "platform/scene/template.h"

// What the options show of the user's account at the game server.
namespace framework::menus {

// Somebody is signed in at the game server.
class GameServerValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  std::string DisabledTooltip() const override;

  RECORD(GameServerValidator);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
};

// Beside a toggle: one of the AccountPrefs(). What the server doesn't take over turns back, and the person is told.
class AccountSettingToggle final : public Component {
 public:
  // By its key.
  std::string setting;

  RECORD(AccountSettingToggle);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }

  std::vector<Subscription> listening;
};

// Fills a list with the server's achievements, which it asks for.
class ServerAchievementList final : public VersionedView<AchievementStatuses> {
 public:
  // Its rows have a ChallengeRenderer.
  TemplatePtr rowTemplate;
  Ref<SceneObject> rows;
  // Shows while there are none.
  Ref<SceneObject> emptyRemark;

  RECORD(ServerAchievementList);

 private:
  void start() override { SetModel(Finder::TryFind<AchievementStatuses>()); }
  void update() override;
  void dirtyUpdate() override;
};

}  // namespace framework::menus
