#pragma once

#include <vector>

#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace game {

// A clearing or forest, as it is printed on the map.
struct BoardNodeLayout {
  int index;
  NodeTypes nodeType;
  Suits suit;          // Invalid for a forest
  int priorityMarker;  // the order in which automated opponents look at the clearings; 0 for a forest
  int buildableSpots;
  bool isStartingLocation;  // a corner, where factions may start
  bool isRuinLocation;
  // For a clearing: the clearings connected by a path, and the adjacent forests. For a forest: all adjacent nodes.
  std::vector<int> neighbors;
  std::vector<int> riverNeighbors;
};

// A printed map. Neighbors are always mutual.
struct BoardLayout {
  std::vector<BoardNodeLayout> nodes;  // in the order of their index: clearings first
  OrderedMap<int, int> oppositeCorners;
  bool alwaysRandomizesSuits;  // if false, the players choose between the printed suits and random ones
};

// Returns the layout of the winter map, or that of the autumn map for any other value. Only these two maps exist.
const BoardLayout& GetLayout(MapLayout map);

}  // namespace game
