#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

// An ability that waits for an event to put something right, such as a card that is exhausted until the evening ends.
// Reactions to events aren't saved.
class IRestoresState {
 public:
  virtual ~IRestoresState() = default;

  // What makes it wait again in a match that is resumed; nothing if it didn't wait.
  virtual std::vector<ActionPtr> RestoreState() = 0;
};

}  // namespace game
