#pragma once

#include <memory>
#include <vector>

#include "game/records/track_position_info.h"

namespace engine {
class Entity;
}

namespace game {

// Reads a track as it is now. A track is an area with a table of slots, its TrackInfo; its children are the pieces that
// haven't left it, and they cover the last slots. Nothing is counted beside them, so a piece that comes back covers a
// slot again. An area without a table has no slots.
//
//   const int wood = Track(*sawmills).Next().cost;
class Track {
 public:
  explicit Track(const Entity& area);

  // How many slots are open.
  int Uncovered() const { return uncovered; }
  // The slot of the piece that would leave next; `otherwise` when there is no such piece.
  TrackPositionInfo Next(TrackPositionInfo otherwise = {}) const;
  // The slot of the piece that left last; all zero when none has.
  TrackPositionInfo LastUncovered() const;
  // The cards that the open slots let the player draw.
  int UncoveredDraws() const;

 private:
  TrackPositionInfo slot(int index, TrackPositionInfo otherwise) const;

  std::shared_ptr<const std::vector<TrackPositionInfo>> slots;
  int uncovered = 0;  // below zero when there are more pieces than slots
};

// The table of a track, row by row as a faction's board prints it. A row that is left out is all zero.
//
//   SetTrack(*roosts, {.victoryPoints = {0, 1, 2, 3, 4, 4, 5}, .drawRate = {0, 0, 1, 0, 0, 1, 0}});
struct TrackRows {
  std::vector<int> cost;
  std::vector<int> victoryPoints;
  std::vector<int> drawRate;
};
std::vector<TrackPositionInfo> TrackSlots(const TrackRows& rows);
// Makes an area of a new game a track.
void SetTrack(Entity& area, const TrackRows& rows);

}  // namespace game
