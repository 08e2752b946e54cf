#pragma once

#include <string>

#include "client/menus/menus.h"
#include "game/setup/match_init_data.h"
#include "platform/content/picture.h"
#include "runtime/component.h"

// What the menus of lessons and challenges show of a preset.

namespace client::menus {

bool IsCompleted(const KavonMatchInitData& preset);
// The first scenario that has yet to be completed before this one may be played, or none.
const KavonMatchInitData* LockedBy(const KavonMatchInitData& preset);

// How a challenge was won, and which ones are open now that weren't before.
std::string TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst);

// The one of art/challenges/ that the preset names; else its group's, "groups/timber" for "challenge.timber"; else that
// of its banner's faction, or of the person's.
PicturePtr PictureOf(const KavonMatchInitData& preset);

// Switches on the marks that a preset has.
class ProgressionStatusRenderer final : public Component {
 public:
  Ref<SceneObject> lockedObject, completedObject, saveIcon;

  void Show(const KavonMatchInitData& preset) const;

  RECORD(ProgressionStatusRenderer);
};

}  // namespace client::menus
