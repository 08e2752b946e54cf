/*
 * Connects the account part of the options with data of the game server. The validator and the
 * toggle read their state again in each frame, so they follow the server without being notified.
 * The achievement list keeps requesting its model while it is updated, and builds its rows anew
 * when the model has changed.
 */
#include "framework/menus/options/account_options.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/shell/service/server_flows.h"
#include "foundation/attributes/reward_definition.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "framework/menus/options/account_prefs.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/toggle.h"

namespace framework::menus {
namespace {

// Joins the rewards with commas: amounts of 50 and 2 with the types "A" and "B" give "50 A, 2 B".
// Null rewards are skipped. Without rewards the text is empty, and not a phrase with a gap.
std::string rewardText(const SerializableAchievement& achievement) {
  std::string text;
  for (const auto& reward : achievement.Rewards())
    if (reward)
      text += (text.empty() ? "" : ", ") + std::to_string(reward->rewardAmount) + ' ' + reward->rewardType.value_or("");
  return text.empty() ? "" : L::LT("framework.achievement.reward", {text});
}

void render(const ChallengeRenderer& row, const AchievementStatus& status) {
  // The inner max() keeps the upper bound from falling below 0, which std::clamp doesn't permit. A
  // count of 7 with a maximum of 5 is shown as 5/5.
  const int reached = std::clamp(status.Current, 0, std::max(status.Max, 0));
  row.title->SetText(status.Achievement.name ? status.Achievement.name->DisplayText() : "");
  row.text->SetText(rewardText(status.Achievement));
  row.count->SetText(fmt::format("{}/{}", reached, status.Max));
  // A completed achievement has a full bar whatever its count is. Otherwise 3 of 4 fills 0.75.
  row.bar->SetFillAmount(status.IsCompleted() ? 1 : static_cast<float>(reached) / static_cast<float>(status.Max));
  row.completedObject->SetActive(status.IsCompleted());
}

}  // namespace

AccountPrefsTable& AccountPrefs() {
  static AccountPrefsTable table;
  return table;
}

void GameServerValidator::onUpdate() {
  const auto* storage = Finder::TryFind<ServerSettingStorage>();
  Valid = storage && storage->Initialized();
}

std::string GameServerValidator::DisabledTooltip() const { return L::LT("why.gameserver"); }

void AccountSettingToggle::onAwake() {
  auto& definition = PrefsManager::GetConfig<BoolServerSettingDefinition>(setting);
  // The listener holds a reference to the definition, which therefore has to outlive the
  // subscription.
  listening.push_back(
      OrThrow(Object().Find<Toggle>()).OnChanged.Listen([&definition](bool on) { definition.Set(on); }));
  onUpdate();
}

void AccountSettingToggle::onUpdate() {
  // Set quietly, so that showing the stored value doesn't count as a change by the user.
  OrThrow(Object().Find<Toggle>()).SetOnQuietly(PrefsManager::GetConfig<BoolServerSettingDefinition>(setting).Get());
}

void ServerAchievementList::update() {
  if (Model()) Model()->Request();
  emptyRemark->SetActive(!Model() || Model()->All().empty());
}

void ServerAchievementList::dirtyUpdate() {
  Model()->MarkSeen();
  // Without this, the rows of the previous version would stay above the new ones.
  DestroyAllChildren(*rows);
  for (const auto& [id, status] : Model()->All())
    render(OrThrow(rowTemplate->Instantiate(rows.Get()).Find<ChallengeRenderer>()), status);
}

DESCRIBE_RECORD(GameServerValidator, void)
DESCRIBE_RECORD(AccountSettingToggle, void, MEMBER(setting, "setting"))
DESCRIBE_RECORD(ServerAchievementList, void, MEMBER(rowTemplate, "rowTemplate"), MEMBER(rows, "rows"),
                MEMBER(emptyRemark, "emptyRemark"))

}  // namespace framework::menus
