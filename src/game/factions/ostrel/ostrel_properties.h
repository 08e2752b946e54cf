#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonBoardNode;
class KavonPlayArea;
class KavonPlayerEntity;
struct TrackPositionInfo;

// What the industrial faction has in common with the automated opponent that replaces it: a keep, and three tracks of
// buildings. Both player classes derive from this class, call CommonOstrelInitialize() in a new game, and forward some
// of their functions to those below.
class IOstrelPlayerProperties {
 public:
  virtual ~IOstrelPlayerProperties() = default;

  // Returns the player object that derives from this class.
  virtual KavonPlayerEntity& self() = 0;
  // Returns the slots on the track of the sawmills, workshops or recruiters. Empty for any other type.
  virtual std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const = 0;

  // Returns the keep, no matter whether it is in the supply, on the board or in the box. If there isn't exactly one,
  // logs an error and returns nullptr.
  Entity* Keep();
  // Returns the clearing where the keep stands, or nullptr if it isn't on the board.
  KavonBoardNode* ClearingWithKeep();

 private:
  Entity* keep = nullptr;
};

namespace IOstrelPlayerPropertiesUtils {

// Creates the keep, all other pieces and the abilities for a new game, and a track for each type of building.
void CommonOstrelInitialize(IOstrelPlayerProperties& player, bool shouldCreateWood);

// Returns the track of a sawmill, workshop or recruiter, or nullptr for any other type.
KavonPlayArea* SupplyForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type);
// Returns the building of this type that would be placed next, or nullptr if there is none.
Entity* EntityForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type);

enum class WhichBuildingSlot {
  RightmostEmptySlot,  // the last of the empty slots, whose buildings are on the board
  NextBuildingSlot,
};
// Returns the points that are printed on this slot of the track, or 0 if there is no such slot.
int GetVPForBuilding(IOstrelPlayerProperties& player, BuildingTypes type, WhichBuildingSlot which);

// Buildings go back to their track and wood to the supply, but a lost keep is out of the game.
Entity& GetRemoveDestination(IOstrelPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer);
bool HasPiecesOnBoard(IOstrelPlayerProperties& player);

}  // namespace IOstrelPlayerPropertiesUtils

}  // namespace game
