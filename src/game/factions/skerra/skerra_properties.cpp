#include "game/factions/skerra/skerra_properties.h"

#include "game/attributes.h"
#include "game/factions/equipment.h"
#include "game/factions/take_hits.h"
#include "game/factions/tracks.h"

namespace game::ISkerraPlayerPropertiesUtils {

void CommonSkerraInitialize(ISkerraPlayerProperties& skerra) {
  constexpr int warriors = 20;
  constexpr int roosts = 7;
  KavonPlayerEntity& player = skerra.self();
  CreateWarriors(player, warriors, *player.warriorArea);
  for (int made = 0; made < roosts; ++made) {
    CreateBuilding(player, BuildingTypes::Roost, EntityNames::Roost, skerra.Roosts());
  }
  CreateFactionAbilities(player);
  player.SetAttribute(KavonAttributes::PossibleAvailableSelections, std::vector<EntityID>());
}

Steps<ActionPtr> GetDamageActions(ISkerraPlayerProperties* player, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas) {
  return TakeHits(&player->self(), damageAmt, source, nodeWhereBattleWas, Casualties::InOrder);
}

Entity& GetRemoveDestination(ISkerraPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer) {
  switch (PieceType(piece)) {
    case PieceTypes::Warrior:
      return player.self().GetWarriorRemoveDestination(causePlayer);
    case PieceTypes::Building:
      return player.Roosts();
    default:
      return player.self();
  }
}

KavonPlayArea* SupplyForBuildingType(ISkerraPlayerProperties& player, BuildingTypes type) {
  return type == BuildingTypes::Roost ? &player.Roosts() : nullptr;
}

int GetRoostPoints(ISkerraPlayerProperties& player) { return Track(player.Roosts()).LastUncovered().victoryPoints; }

}  // namespace game::ISkerraPlayerPropertiesUtils
