#pragma once

#include "engine/actions/action.h"
#include "game/match/kavon_match.h"

namespace game {

// The base class of the actions that implement the rules of this game. Its `match` is a KavonMatch, and not just a
// Match.
class KavonAction : public Action {
 public:
  explicit KavonAction(KavonMatch& match) : Action(match), match(match) {}

  KavonMatch& match;
};

}  // namespace game
