#pragma once

#include "foundation/attributes/attributes.h"
#include "game/match/kavon_action.h"

namespace game {

// Lessons and scripted opponents can limit what a player may choose, or choose for the player (see SelectionFilter).
// This action writes such a filter to the attributes of `target`, and removes the previous filter. The client reads the
// attributes when a person is asked. Computer players don't need them: they use the filter itself.
class PlayerSelectionFilterAction : public KavonAction {
 public:
  PlayerSelectionFilterAction(MutableAttributes filter, Entity& target, KavonMatch& match)
      : KavonAction(match), filter(std::move(filter)), target(target) {}

 private:
  Steps<ActionPtr> execute() override;

  MutableAttributes filter;
  Entity& target;
};

}  // namespace game
