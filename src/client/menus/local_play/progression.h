#pragma once

#include <string>

#include "client/menus/menus.h"
#include "game/setup/match_init_data.h"
#include "platform/content/picture.h"
#include "runtime/component.h"

// What the menus of lessons and challenges, and the results of a match, show about its preset.

namespace client::menus {

bool IsCompleted(const KavonMatchInitData& preset);
// Returns the first scenario that must still be completed before this one can be played, or nullptr.
const KavonMatchInitData* LockedBy(const KavonMatchInitData& preset);

// Returns a text on how a challenge was won and, if it was for the first time, which challenges this has unlocked.
std::string TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst);

// Returns the picture in art/challenges/ that the preset names. If it names none, this is the picture of its group,
// such as "groups/timber" for the category "challenge.timber". If the group has none, either, it is the picture of a
// faction: `tutorialBannerFaction` if that is set, or else the player's.
PicturePtr PictureOf(const KavonMatchInitData& preset);

// Shows whether a preset is locked, completed or saved.
class ProgressionStatusRenderer final : public Component {
 public:
  Ref<SceneObject> lockedObject, completedObject, saveIcon;

  void Show(const KavonMatchInitData& preset) const;

  RECORD(ProgressionStatusRenderer);
};

}  // namespace client::menus
