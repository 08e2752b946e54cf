#pragma once

#include "engine/actions/action.h"
#include "game/match/kavon_match.h"

namespace game {

// A rule of this game: an action that knows the game's own match.
class KavonAction : public Action {
 public:
  explicit KavonAction(KavonMatch& match) : Action(match), match(match) {}

  KavonMatch& match;
};

}  // namespace game
