#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

// An ability whose effect lasts until some event, such as a card that stays exhausted until the evening ends. Saved
// games don't contain reactions to events, so a resumed match has to restore them.
class IRestoresState {
 public:
  virtual ~IRestoresState() = default;

  // Returns the actions that make the ability wait for its event again in a resumed match. The result is empty if the
  // ability wasn't waiting when the match was saved.
  virtual std::vector<ActionPtr> RestoreState() = 0;
};

}  // namespace game
