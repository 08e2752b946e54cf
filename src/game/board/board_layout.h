#pragma once

#include <vector>

#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace game {

// A clearing or forest as the map has it.
struct BoardNodeLayout {
  int index;
  NodeTypes nodeType;
  Suits suit;          // Invalid for a forest
  int priorityMarker;  // the order in which automated opponents look at the clearings; 0 for a forest
  int buildableSpots;
  bool isStartingLocation;  // a corner, where factions may start
  bool isRuinLocation;
  std::vector<int> neighbors;  // where paths lead; next to a forest, what touches it
  std::vector<int> riverNeighbors;
};

// A printed map. Every neighbour is one both ways.
struct BoardLayout {
  std::vector<BoardNodeLayout> nodes;  // in the order of their index: clearings first
  OrderedMap<int, int> oppositeCorners;
  bool alwaysRandomizesSuits;  // else the players choose whether the clearings have the printed ones
};

// There are two maps; every other name gets the autumn one.
const BoardLayout& GetLayout(MapLayout map);

}  // namespace game
