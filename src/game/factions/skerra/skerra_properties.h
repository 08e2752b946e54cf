#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonPlayArea;
class KavonPlayerEntity;

// What the decree faction and its automated counterpart have in common. Rules that apply to both use this interface.
class ISkerraPlayerProperties {
 public:
  virtual ~ISkerraPlayerProperties() = default;

  virtual KavonPlayerEntity& self() = 0;
  // Returns the track, which holds the roosts that aren't on the board.
  virtual KavonPlayArea& Roosts() = 0;
  // Returns the cards of the decree, one column after the other.
  virtual std::vector<Entity*> DecreeCards() = 0;
};

// Functions that SkerraDynastiesPlayer and ElectricSkerraPlayer share. The member functions of the same names call
// them.
namespace ISkerraPlayerPropertiesUtils {

// Creates the warriors, the roosts and the abilities. The track for the roosts must already exist.
void CommonSkerraInitialize(ISkerraPlayerProperties& player);

// Removes the pieces that are lost to hits, without asking anybody. Roosts are removed only after the last warrior.
Steps<ActionPtr> GetDamageActions(ISkerraPlayerProperties* player, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas);
Entity& GetRemoveDestination(ISkerraPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer);
KavonPlayArea* SupplyForBuildingType(ISkerraPlayerProperties& player, BuildingTypes type);

// What the roosts on the board score each evening.
int GetRoostPoints(ISkerraPlayerProperties& player);
Steps<ActionPtr> ScoreRoosts(ISkerraPlayerProperties* skerra);

}  // namespace ISkerraPlayerPropertiesUtils

}  // namespace game
