#pragma once

#include <string>
#include <vector>

#include "client/core/data/versioned_view.h"
#include "client/ui/validation/validators.h"
#include "foundation/commands/finder.h"
#include "framework/menus/menus.h"
#include "framework/online/account/achievements.h"
#include "platform/scene/template.h"

// The parts of the options dialog that show the user's account at the game server.
namespace framework::menus {

// `Valid` is true while a user is signed in at the game server.
class GameServerValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  std::string DisabledTooltip() const override;

  RECORD(GameServerValidator);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
};

// Lets the user see and change one of the AccountPrefs(), with the toggle on the same object. If the server refuses a
// change, the toggle turns back and the user sees a message.
class AccountSettingToggle final : public Component {
 public:
  // The key of the setting.
  std::string setting;

  RECORD(AccountSettingToggle);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }

  std::vector<Subscription> listening;
};

// Requests the user's achievements from the game server, and lists them.
class ServerAchievementList final : public VersionedView<AchievementStatuses> {
 public:
  // The template of a row, which has a ChallengeRenderer.
  TemplatePtr rowTemplate;
  Ref<SceneObject> rows;
  // Shown while there are no achievements.
  Ref<SceneObject> emptyRemark;

  RECORD(ServerAchievementList);

 private:
  void start() override { SetModel(Finder::TryFind<AchievementStatuses>()); }
  void update() override;
  void dirtyUpdate() override;
};

}  // namespace framework::menus
