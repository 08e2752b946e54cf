/*
 * Turns the alliance's limit on supporters into a condition for paying an ability's cost.
 */
#include "game/abilities/costs.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"

namespace game {

CostPtr HasBaseOrLessThanMax(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    // Throws std::bad_cast for other player types.
    return dynamic_cast<FenlowAlliancePlayer&>(player).HasRoomForSupporter();
  };
  return PlayerCondition(holds, match);
}

}  // namespace game
