#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonPlayArea;
class KavonPlayerEntity;

// What the faction of the decree has in common with its automated kin. The rules that both follow ask this.
class ISkerraPlayerProperties {
 public:
  virtual ~ISkerraPlayerProperties() = default;

  virtual KavonPlayerEntity& self() = 0;
  // The track of the roosts that aren't on the board.
  virtual KavonPlayArea& Roosts() = 0;
  // The cards of all columns, one column after the other.
  virtual std::vector<Entity*> DecreeCards() = 0;
};

// Both seats answer the operations of these names with them.
namespace ISkerraPlayerPropertiesUtils {

// Makes the warriors, the roosts and the abilities. The seat has made its track before.
void CommonSkerraInitialize(ISkerraPlayerProperties& player);

// Nobody chooses: roosts fall after the last warrior.
Steps<ActionPtr> GetDamageActions(ISkerraPlayerProperties* player, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas);
Entity& GetRemoveDestination(ISkerraPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer);
KavonPlayArea* SupplyForBuildingType(ISkerraPlayerProperties& player, BuildingTypes type);

// What the roosts on the board score each evening.
int GetRoostPoints(ISkerraPlayerProperties& player);
Steps<ActionPtr> ScoreRoosts(ISkerraPlayerProperties* skerra);

}  // namespace ISkerraPlayerPropertiesUtils

}  // namespace game
