#pragma once

#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/online/social/achievements.h"
#include "client/shell/achievements/challenge_definition.h"
#include "client/shell/achievements/levels.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command.h"
#include "platform/device/facts.h"
#include "platform/scene/template.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"

namespace client::menus {

// Shows the player's level and achievements, until the next screen comes.
CommandPtr ShowAndUpdateChallengeDialog();

class AchievementsPrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

// The row of an achievement.
class ChallengeRenderer final : public Component {
 public:
  Ref<Label> title, text, count;
  Ref<Image> bar;
  Ref<SceneObject> completedObject;
  // Visible if the achievement is completed, and the player hasn't been shown that yet.
  Ref<SceneObject> newMark;

  // Shows the achievement with its old progress, as the player last saw it. CountUp() then shows the new progress.
  void Render(const ChallengeDefinition& achievement);
  // Shows a point between the progress last shown (`way` 0) and the current one (`way` 1).
  void CountUp(float way) const;

  RECORD(ChallengeRenderer);

 private:
  const ChallengeDefinition* definition = nullptr;
};

class LevelUpBarRenderer final : public Component {
 public:
  Ref<Label> title, count;
  Ref<Image> bar;

  void Render(const PlayerLevel& level);
  // Fills the bar up to the progress in `level`. If that is a new level, the bar first fills to its end, and then again
  // from 0.
  Steps<Wait> MoveTo(PlayerLevel level);

  RECORD(LevelUpBarRenderer);

 private:
  Steps<Wait> fill(float from, float to);

  PlayerLevel shown;
};

// On the button that opens the achievements: shows a mark if the player has completed an achievement and hasn't been
// shown that yet.
class ChallengeCompletedSubscriber final : public Component {
 public:
  Ref<SceneObject> target;

  RECORD(ChallengeCompletedSubscriber);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }

  Subscription listening;
};

// The screen of achievements. Its numbers and bars rise from what the player saw last to the current progress.
class GameChallengeDialogRenderer final : public PromptBehaviour<AchievementsPrompt> {
 public:
  Ref<LevelUpBarRenderer> levelUpBar;
  TemplatePtr rowTemplate;
  Ref<ScrollView> list;
  Ref<SceneObject> rows;

  void Event_Back();

  RECORD(GameChallengeDialogRenderer);

 private:
  void initialize() override;
  Steps<Wait> countUp();
  Steps<Wait> scrollTo(Ref<SceneObject> row);
};

// Opens the store's own list of achievements. The button is hidden unless the player is signed in to the store.
class AchievementsButton final : public Component {
 public:
  std::vector<PlatformKind> platforms;
  Ref<SceneObject> enabledObject;

  void Event_ViewAchievements();

  RECORD(AchievementsButton);

 private:
  void onAwake() override;
  void onUpdate() override;

  Ref<EngineSocialProvider> engineSocialProvider;
  bool socialFound = false;
};

}  // namespace client::menus
