#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonBoardNode;
class KavonPlayArea;
class KavonPlayerEntity;
struct TrackPositionInfo;

// What the industrial faction has in common with its automated kin: a keep, and three tracks of buildings. A seat
// derives from this as well, calls CommonOstrelInitialize() in a new game, and forwards to the functions below.
class IOstrelPlayerProperties {
 public:
  virtual ~IOstrelPlayerProperties() = default;

  // The seat itself.
  virtual KavonPlayerEntity& self() = 0;
  // What is printed on the track of a sawmill, workshop or recruiter; nothing for any other type.
  virtual std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const = 0;

  // The keep, wherever it is: in the supply, on the board or in the box. Where there isn't exactly one, that is logged
  // and the answer is none.
  Entity* Keep();
  // Where it stands; none while it is off the board.
  KavonBoardNode* ClearingWithKeep();

 private:
  Entity* keep = nullptr;
};

namespace IOstrelPlayerPropertiesUtils {

// Makes the three tracks, the keep, all other pieces and the abilities of a new game.
void CommonOstrelInitialize(IOstrelPlayerProperties& player, bool shouldCreateWood);

// The track of a sawmill, workshop or recruiter; none for any other type.
KavonPlayArea* SupplyForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type);
// The building of that type that is placed next, or none.
Entity* EntityForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type);

enum class WhichBuildingSlot {
  RightmostEmptySlot,  // of the building that was placed last
  NextBuildingSlot,
};
// The points printed on that slot of a track; 0 where there is no such slot.
int GetVPForBuilding(IOstrelPlayerProperties& player, BuildingTypes type, WhichBuildingSlot which);

// Buildings go back to their track and wood to the supply, but a lost keep is out of the game.
Entity& GetRemoveDestination(IOstrelPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer);
bool HasPiecesOnBoard(IOstrelPlayerProperties& player);

}  // namespace IOstrelPlayerPropertiesUtils

}  // namespace game
