#pragma once

#include "foundation/attributes/attributes.h"
#include "game/match/kavon_action.h"

namespace game {

// Notes down on an entity how the next answer is steered, in place of what a filter has left there before. Who answers
// reads it: see SelectionFilter.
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
