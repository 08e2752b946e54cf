#pragma once

#include <vector>

#include "game/factions/ostrel/ostrel_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated kin of the industrial faction. It builds without wood.
class MechanicalOstrelPlayer : public VornboticPlayer, public IOstrelPlayerProperties {
 public:
  using VornboticPlayer::VornboticPlayer;

  KavonPlayerEntity& self() override { return *this; }
  void Initialize() override;

  std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // What an order card of that suit builds and scores; None for a bird.
  static BuildingTypes BuildingTypeForOrderSuit(Suits suit);
  // The lower, the more it values the type: 0 to 2, and -1 for what it doesn't build.
  static int BuildingTypePriorityScore(BuildingTypes type);

  // After the warriors fall the buildings that it values least, and the keep last. Sturdy ones take two hits each.
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
};

}  // namespace game
