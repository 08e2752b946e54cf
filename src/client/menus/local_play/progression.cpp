/*
 * Works out what the menus show about the player's progress with a preset: whether it is locked or
 * completed, which picture stands for it, and what to say after a victory. Nothing is stored here.
 * Completion comes from OfflineChallenges by scenario name, and locks are derived from it at each
 * call through the prerequisites that a preset lists.
 */
#include "client/menus/local_play/progression.h"

#include <algorithm>
#include <string>
#include <vector>

#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/achievements/challenge_texts.h"
#include "client/shell/achievements/offline_challenges.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

bool IsCompleted(const KavonMatchInitData& preset) {
  return OfflineChallenges::Get().IsChallengeComplete(preset.scenarioName);
}

const KavonMatchInitData* LockedBy(const KavonMatchInitData& preset) {
  // A preset without client options has no prerequisites and is never locked.
  if (!preset.clientMatchOptions) return nullptr;
  // Goes through the prerequisites in their listed order. Each must name a loaded preset, or
  // GetMatch() throws.
  for (const std::string& scenario : preset.clientMatchOptions->prerequisiteScenarios)
    if (const KavonMatchInitData& before = KavonOfflineMatches::Get().GetMatch(scenario); !IsCompleted(before))
      return &before;
  return nullptr;
}

std::string TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst) {
  const KavonMatchInitData& won = KavonOfflineMatches::Get().GetMatch(scenario);
  std::string text = L::LT("challenges.victory", {ChallengeTexts::FullName(won)});
  // A win by other means than dominance gets an extra sentence in front if the category has one.
  // For "challenge.timber" its key is "challenge.timber.won".
  if (const std::string how = won.category + ".won"; !byDominance && L::Has(how)) text = L::LT(how) + " " + text;
  if (!isFirst) return text;

  std::vector<std::string> opened;
  // The victory must already be recorded as completed, or LockedBy() would still find this
  // scenario and nothing would be listed. If a challenge needs A and B, winning A alone doesn't
  // list it, but winning B afterwards does.
  for (const KavonMatchInitData* other : KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::ChallengeType))
    if (other->clientMatchOptions && !IsCompleted(*other) && !LockedBy(*other) &&
        std::ranges::count(other->clientMatchOptions->prerequisiteScenarios, scenario) > 0)
      opened.push_back(ChallengeTexts::FullName(*other));
  return opened.empty() ? text : text + " " + L::LT("challenges.opened", {JoinString(opened, ", ")});
}

PicturePtr PictureOf(const KavonMatchInitData& preset) {
  const std::string folder = "art/challenges/";
  if (preset.clientMatchOptions && !preset.clientMatchOptions->scenarioImage.empty())
    return Content::Main().Load<Picture>(folder + preset.clientMatchOptions->scenarioImage);
  // Takes the part after the last dot. A category without a dot has no group, and a group without
  // a picture falls through to the faction.
  if (const std::size_t dot = preset.category.rfind('.'); dot != std::string::npos)
    if (auto ofGroup = Content::Main().Find<Picture>(folder + "groups/" + preset.category.substr(dot + 1)))
      return ofGroup;
  const bool hasBanner = preset.tutorialBannerFaction != Factions::Invalid;
  // Seat 0 stands for the player here, and at() throws if the preset has no seats.
  const Factions faction = hasBanner ? preset.tutorialBannerFaction : preset.kavonPlayers.at(0)->faction;
  return Content::Main().Load<Picture>(folder + EnumUtil::ToString(faction));
}

void ProgressionStatusRenderer::Show(const KavonMatchInitData& preset) const {
  // All three objects are set each time, so one renderer can show different presets in turn. None
  // of them is optional.
  lockedObject->SetActive(LockedBy(preset));
  completedObject->SetActive(IsCompleted(preset));
  saveIcon->SetActive(HasSavedGame(preset));
}

DESCRIBE_RECORD(ProgressionStatusRenderer, void, MEMBER(lockedObject, "lockedObject"),
                MEMBER(completedObject, "completedObject"), MEMBER(saveIcon, "saveIcon"))

}  // namespace client::menus
