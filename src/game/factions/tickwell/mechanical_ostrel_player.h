#pragma once

#include <vector>

#include "game/factions/ostrel/ostrel_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated counterpart of the industrial faction. It builds without wood.
class MechanicalOstrelPlayer : public VornboticPlayer, public IOstrelPlayerProperties {
 public:
  using VornboticPlayer::VornboticPlayer;

  KavonPlayerEntity& self() override { return *this; }
  void Initialize() override;

  std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // Returns which type of building an order card of this suit builds and scores, or None for a bird card.
  static BuildingTypes BuildingTypeForOrderSuit(Suits suit);
  // Returns how much the faction values a type of building, from 0 for the most to 2 for the least, or -1 for a type
  // that it doesn't build.
  static int BuildingTypePriorityScore(BuildingTypes type);

  // Removes the warriors first, then the buildings that the faction values least, and the keep last. With the trait
  // Sturdy, all pieces but warriors take two hits each.
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
};

}  // namespace game
