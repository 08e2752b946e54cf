#include "client/menus/local_play/progression.h"

#include <string>

#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/achievements/offline_challenges.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

bool IsCompleted(const KavonMatchInitData& preset) {
  return OfflineChallenges::Get().IsChallengeComplete(preset.scenarioName);
}

const KavonMatchInitData* LockedBy(const KavonMatchInitData& preset) {
  if (!preset.clientMatchOptions) return nullptr;
  for (const std::string& scenario : preset.clientMatchOptions->prerequisiteScenarios)
    if (const KavonMatchInitData& before = KavonOfflineMatches::Get().GetMatch(scenario); !IsCompleted(before))
      return &before;
  return nullptr;
}

PicturePtr PictureOf(const KavonMatchInitData& preset) {
  const std::string folder = "art/challenges/";
  if (preset.clientMatchOptions && !preset.clientMatchOptions->scenarioImage.empty())
    return Content::Main().Load<Picture>(folder + preset.clientMatchOptions->scenarioImage);
  if (const std::size_t dot = preset.category.rfind('.'); dot != std::string::npos)
    if (auto ofGroup = Content::Main().Find<Picture>(folder + "groups/" + preset.category.substr(dot + 1)))
      return ofGroup;
  const bool hasBanner = preset.tutorialBannerFaction != Factions::Invalid;
  const Factions faction = hasBanner ? preset.tutorialBannerFaction : preset.kavonPlayers.at(0)->faction;
  return Content::Main().Load<Picture>(folder + EnumUtil::ToString(faction));
}

void ProgressionStatusRenderer::Show(const KavonMatchInitData& preset) const {
  lockedObject->SetActive(LockedBy(preset));
  completedObject->SetActive(IsCompleted(preset));
  saveIcon->SetActive(HasSavedGame(preset));
}

DESCRIBE_RECORD(ProgressionStatusRenderer, void, MEMBER(lockedObject, "lockedObject"),
                MEMBER(completedObject, "completedObject"), MEMBER(saveIcon, "saveIcon"))

}  // namespace client::menus
