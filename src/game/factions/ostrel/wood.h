#pragma once

#include <vector>

#include "game/match/kavon_action.h"

// Wood waits in the supply of tokens, comes onto the board at sawmills, and goes back when it pays for a building.
namespace game {

class OstrelBryxPlayer;

bool IsWood(const Entity* piece);
// The first wood in a supply or clearing, or none.
Entity* FirstWood(const Entity& place);

// A sawmill there makes one wood; nothing happens when the supply has none. In daylight that is overwork, which the log
// tells of under that undo node.
ActionPtr PlaceNextWoodAtTarget(OstrelBryxPlayer& player, KavonBoardNode& clearing, UndoNode* parentUndoNode = nullptr);

// Each sawmill makes one wood, as in birdsong. Where the supply is too small for that, the player chooses the sawmills
// one by one; PlacedWoodThisTurnAtSawmills remembers them for a match that is resumed in between.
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
// Takes that back.
Steps<ActionPtr> UndoPlaceBirdsongWood(UndoNode* node);

// Pays for the next building of a type with the wood that can reach its clearing. A player in advanced mode chooses the
// wood where that makes a difference. Unless all of it is paid, nothing is, and `succeeded` is false.
class RemoveWoodForBuilding : public KavonAction {
 public:
  RemoveWoodForBuilding(OstrelBryxPlayer& player, KavonBoardNode& clearing, BuildingTypes type);

  // Where the wood came from: a clearing once for each token.
  std::vector<EntityID> removedWoodClearings;

 private:
  Steps<ActionPtr> execute() override;

  OstrelBryxPlayer& player;
  KavonBoardNode& clearing;
  BuildingTypes type;
};

}  // namespace game
