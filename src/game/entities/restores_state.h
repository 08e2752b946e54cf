#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonEntity;

// An ability that waits for an event to put something right, such as a card that is exhausted until the evening ends.
// Reactions to events aren't saved, so it keeps a child named "Restorer" beneath it for as long as it waits.
class IRestoresState {
 public:
  virtual ~IRestoresState() = default;

  // What makes it wait again in a match that is resumed.
  virtual std::vector<ActionPtr> RestoreState(KavonEntity& restorer) = 0;
};

}  // namespace game
