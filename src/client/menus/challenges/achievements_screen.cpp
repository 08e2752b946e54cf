#include "client/menus/challenges/achievements_screen.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/menus/landing/landing.h"
#include "client/online/web/scoreboard_events.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/scrolling.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/animation/tween.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

constexpr double countUpSeconds = 1;

// The preferences for the level that the player has reached, and for the selected tray. Reaching a level also selects
// its tray. Only the program "framework" shows trays. There the player may go back to an earlier one, and keeps the
// level.
constexpr char levelKey[] = "RecordedLevel", trayKey[] = "SelectedTray";

int recordedLevel() { return std::max(1, Prefs().GetLastAccountInt(levelKey, Prefs().GetLastAccountInt(trayKey, 1))); }

// Returns the level that the bar shows when the screen opens. This is usually the current level. But if the player has
// reached a new level by winning lessons or challenges, and hasn't seen that on this screen yet, the bar begins at the
// end of the previous level. It then moves on to the new one, so that the player sees the change.
PlayerLevel levelToBeginWith() {
  const PlayerLevel now = OfflineChallenges::Get().CurrentLevel();
  if (recordedLevel() >= now.level) return now;
  int completed = 0;
  while (LevelFor(completed + 1).level < now.level) ++completed;
  return LevelFor(completed);
}

void recordLevel(int level) {
  constexpr int pointsForALevel = 100;
  const int before = recordedLevel();
  Prefs().SetLastAccountInt(levelKey, level);
  Prefs().SetLastAccountInt(trayKey, level);
  for (int reached = before + 1; reached <= level; ++reached)
    Execute(std::make_shared<RecordScoreboardEvent>(fmt::format("level{}", reached), pointsForALevel,
                                                    Prefs().LastAccount.Get(), Prefs().PlatformScoreboardURL.Get(),
                                                    Prefs().PlatformScoreboardClient.Get(), /*flushWhenDone=*/true));
}

}  // namespace

CommandPtr ShowAndUpdateChallengeDialog() {
  return DisplayKavonPrompt(KavonModalScope::Menus, std::make_shared<AchievementsPrompt>());
}

void ChallengeRenderer::Render(const ChallengeDefinition& achievement) {
  definition = &achievement;
  Object().SetName(achievement.Name);
  title->SetText(L::LT("achievement." + achievement.Name));
  text->SetText(L::LT("achievement." + achievement.Name + ".text", {std::to_string(achievement.Required)}));
  newMark->SetActive(achievement.Completed() && !achievement.LastCheckedProgressCompleted());
  CountUp(0);
}

void ChallengeRenderer::CountUp(float way) const {
  const int required = definition->Required;
  const int from = std::min(definition->model.LastCheckedProgress, required);
  const int to = std::min(definition->model.Progress, required);
  const double reached = std::lerp(from, to, way);
  count->SetText(fmt::format("{}/{}", static_cast<int>(reached), required));
  bar->SetFillAmount(static_cast<float>(reached / required));
  completedObject->SetActive(reached >= required);
}

void LevelUpBarRenderer::Render(const PlayerLevel& level) {
  shown = level;
  const std::string number = std::to_string(level.level);
  title->SetText(L::LT("level.progression", {number, L::LT("level.title." + number)}));
  count->SetText(level.challengesRequired == 0
                     ? L::LT("level.highest")
                     : L::LT("level.next", {std::to_string(level.challengesRequired - level.challengesCompleted)}));
  bar->SetFillAmount(level.Fill());
}

Steps<Wait> LevelUpBarRenderer::MoveTo(PlayerLevel level) {
  const bool isNew = level.level != shown.level;
  const float from = shown.Fill();
  if (isNew) co_yield Each(fill(from, 1));
  Render(level);
  co_yield Each(fill(isNew ? 0 : from, level.Fill()));
}

Steps<Wait> LevelUpBarRenderer::fill(float from, float to) {
  return RealTween(countUpSeconds, [=, this](float way) { bar->SetFillAmount(std::lerp(from, to, way)); });
}

void GameChallengeDialogRenderer::initialize() {
  const OfflineChallenges& tracker = OfflineChallenges::Get();
  levelUpBar->Render(levelToBeginWith());
  bool isNews = tracker.CurrentLevel().level != recordedLevel();
  SceneObject* firstNew = nullptr;
  for (const ChallengeDefinition& challenge : tracker.Challenges()) {
    if (challenge.kind != ChallengeDefinition::Kind::Achievement) continue;
    ChallengeRenderer& row = OrThrow(rowTemplate->Instantiate(rows.Get()).Find<ChallengeRenderer>());
    row.Render(challenge);
    if (!firstNew && row.newMark->ActiveSelf()) firstNew = &row.Object();
    isNews |= !challenge.HasBeenChecked();
  }
  if (firstNew) Start(scrollTo(firstNew));
  if (isNews) Start(countUp());
}

// Scrolls to `row` once the rows have their positions.
Steps<Wait> GameChallengeDialogRenderer::scrollTo(Ref<SceneObject> row) {
  co_yield NextFrame{};
  co_yield Each(ScrollRectUtil::ScrollTo(list, row, 0));
}

// Progress only counts as shown once its animation has ended. If the player leaves before that, it is animated again
// the next time.
Steps<Wait> GameChallengeDialogRenderer::countUp() {
  while (!Prompt()->TheySeenMe) co_yield NextFrame{};
  co_yield Each(RealTween(countUpSeconds, [this](float way) {
    for (const auto* row : rows->FindAllBelow<ChallengeRenderer>()) row->CountUp(way);
  }));

  OfflineChallenges& tracker = OfflineChallenges::Get();
  tracker.UpdateChallenges(ChallengeDefinition::Kind::Achievement);
  const PlayerLevel now = tracker.CurrentLevel();
  co_yield Each(levelUpBar->MoveTo(now));
  if (now.level != recordedLevel()) recordLevel(now.level);
}

void ChallengeCompletedSubscriber::onStart() {
  OfflineChallenges& tracker = OfflineChallenges::Get();
  const auto show = [this, &tracker] {
    target->SetActive(
        !std::ranges::all_of(tracker.CompletedAchievements(), &ChallengeDefinition::LastCheckedProgressCompleted));
  };
  show();
  listening = tracker.ChallengeCompleted.Listen(show);
}

void GameChallengeDialogRenderer::Event_Back() {
  if (!Prompt()->Resolved()) Execute(RunLandingFlow());
}

void AchievementsButton::onAwake() {
  engineSocialProvider = Finder::TryFind<EngineSocialProvider>();
  onUpdate();
}

void AchievementsButton::onUpdate() {
  if (socialFound) return;
  socialFound = engineSocialProvider && engineSocialProvider->Initialized();
  enabledObject->SetActive(socialFound && engineSocialProvider->UserLoggedIn() &&
                           std::ranges::count(platforms, Device::Main().facts.platform) > 0);
}

void AchievementsButton::Event_ViewAchievements() { Finder::FindOrThrow<EngineSocialProvider>().ShowAchievementUI(); }

DESCRIBE_RECORD(ChallengeRenderer, void, MEMBER(title, "title"), MEMBER(text, "text"), MEMBER(count, "count"),
                MEMBER(bar, "bar"), MEMBER(completedObject, "completedObject"), MEMBER(newMark, "newMark"))
DESCRIBE_RECORD(LevelUpBarRenderer, void, MEMBER(title, "title"), MEMBER(count, "count"), MEMBER(bar, "bar"))
DESCRIBE_RECORD(ChallengeCompletedSubscriber, void, MEMBER(target, "target"))
DESCRIBE_RECORD(GameChallengeDialogRenderer, void, MEMBER(levelUpBar, "levelUpBar"), MEMBER(rowTemplate, "rowTemplate"),
                MEMBER(list, "list"), MEMBER(rows, "rows"), OPERATION(Event_Back, "Event_Back"))

DESCRIBE_RECORD(AchievementsButton, void, MEMBER(platforms, "platforms"), MEMBER(enabledObject, "enabledObject"),
                OPERATION(Event_ViewAchievements, "Event_ViewAchievements"))

}  // namespace client::menus
