#pragma once

#include <vector>

#include "game/match/kavon_action.h"

// Wood waits in the supply of tokens, comes onto the board at sawmills, and goes back when it pays for a building.
namespace game {

class OstrelBryxPlayer;

bool IsWood(const Entity* piece);
// Returns the first wood token in a supply or clearing, or nullptr if there is none.
Entity* FirstWood(const Entity& place);

// Makes a sawmill in the clearing produce one wood. Does nothing if the supply has none. In daylight, only the ability
// Overwork produces wood, so this also logs the use of that ability. The log entry belongs to the step
// `parentUndoNode`.
ActionPtr PlaceNextWoodAtTarget(OstrelBryxPlayer& player, KavonBoardNode& clearing, UndoNode* parentUndoNode = nullptr);

// Makes each sawmill produce one wood, as in birdsong. If the supply doesn't have enough wood, the player chooses the
// sawmills one by one. Each chosen sawmill is recorded in PlacedWoodThisTurnAtSawmills. If the match is left before the
// last choice, the resumed match continues with the other sawmills.
class ProduceBirdsongWood : public KavonAction {
 public:
  explicit ProduceBirdsongWood(OstrelBryxPlayer& player);

  bool playerChose = false;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> serveAll(std::vector<Entity*> sawmills);
  Steps<ActionPtr> serveChosen(std::vector<Entity*> sawmills, int supply);
  Steps<ActionPtr> record(std::vector<Entity*> sawmills);

  OstrelBryxPlayer& player;
};
// Undoes the production of wood in birdsong.
Steps<ActionPtr> UndoPlaceBirdsongWood(UndoNode* node);

// Pays for the next building of a type with wood that is connected to the clearing. In advanced mode, the player
// chooses the wood if that makes a difference. If the full price can't be paid, nothing is paid, and `succeeded` is
// false.
class RemoveWoodForBuilding : public KavonAction {
 public:
  RemoveWoodForBuilding(OstrelBryxPlayer& player, KavonBoardNode& clearing, BuildingTypes type);

  // The clearings that the wood came from. A clearing is listed once for each token.
  std::vector<EntityID> removedWoodClearings;

 private:
  Steps<ActionPtr> execute() override;

  OstrelBryxPlayer& player;
  KavonBoardNode& clearing;
  BuildingTypes type;
};

}  // namespace game
