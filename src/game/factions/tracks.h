#pragma once

#include <memory>
#include <vector>

#include "game/records/track_position_info.h"

namespace engine {
class Entity;
}

namespace game {

// Reads the current state of a track, a row of slots for pieces. A track is an area whose attribute TrackInfo lists the
// slots. The children of the area are the pieces that are still on the track, and they cover its last slots. A piece
// that comes back therefore covers a slot again. An area without TrackInfo has no slots.
//
//   const int wood = Track(*sawmills).Next().cost;
class Track {
 public:
  explicit Track(const Entity& area);

  // Returns how many slots aren't covered by a piece.
  int Uncovered() const { return uncovered; }
  // Returns the slot of the piece that would leave next, or `otherwise` if there is no such piece.
  TrackPositionInfo Next(TrackPositionInfo otherwise = {}) const;
  // Returns the last slot that isn't covered by a piece. If there is none, all values of the result are 0.
  TrackPositionInfo LastUncovered() const;
  // Returns how many cards the uncovered slots let the player draw.
  int UncoveredDraws() const;

 private:
  TrackPositionInfo slot(int index, TrackPositionInfo otherwise) const;

  std::shared_ptr<const std::vector<TrackPositionInfo>> slots;
  int uncovered = 0;  // below zero when there are more pieces than slots
};

// The table of a track, row by row as it is printed on the faction's board. A row that is left out consists of zeros.
//
//   SetTrack(*roosts, {.victoryPoints = {0, 1, 2, 3, 4, 4, 5}, .drawRate = {0, 0, 1, 0, 0, 1, 0}});
struct TrackRows {
  std::vector<int> cost;
  std::vector<int> victoryPoints;
  std::vector<int> drawRate;
};
std::vector<TrackPositionInfo> TrackSlots(const TrackRows& rows);
// Makes `area` a track with these slots, while a new match is set up.
void SetTrack(Entity& area, const TrackRows& rows);

}  // namespace game
