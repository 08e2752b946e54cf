/*
 * Works out which slots of a track are uncovered, and what they give, from the pieces still lying
 * on its area. The slots are stored as an attribute of the area by SetTrack(), and a Track reads
 * them back.
 */
#include "game/factions/tracks.h"

#include <algorithm>

#include "engine/entities/entity.h"
#include "game/attributes.h"

namespace game {

Track::Track(const Entity& area) : slots(area.GetAttributeValue(KavonAttributes::TrackInfo)) {
  // The pieces left cover the last slots. With 6 slots and 4 pieces, 2 are uncovered:
  // LastUncovered() reads index 1 and Next() index 2.
  if (slots) uncovered = static_cast<int>(std::ssize(*slots) - std::ssize(area.Children()));
}

TrackPositionInfo Track::Next(TrackPositionInfo otherwise) const { return slot(uncovered, otherwise); }

TrackPositionInfo Track::LastUncovered() const { return slot(uncovered - 1, {}); }

int Track::UncoveredDraws() const {
  int draws = 0;
  for (int index = 0; index < uncovered; ++index) draws += (*slots)[index].drawRate;
  return draws;
}

TrackPositionInfo Track::slot(int index, TrackPositionInfo otherwise) const {
  // On an empty track, Next() asks for an index past the end and gets `otherwise`. On a full one,
  // LastUncovered() asks for -1.
  return slots && index >= 0 && index < std::ssize(*slots) ? (*slots)[index] : otherwise;
}

std::vector<TrackPositionInfo> TrackSlots(const TrackRows& rows) {
  // The longest row sets the number of slots. Where a row is shorter or missing, its field keeps
  // the default value.
  std::vector<TrackPositionInfo> slots(std::max({rows.cost.size(), rows.victoryPoints.size(), rows.drawRate.size()}));
  const auto fill = [&](const std::vector<int>& row, int TrackPositionInfo::* field) {
    for (std::size_t index = 0; index < row.size(); ++index) slots[index].*field = row[index];
  };
  fill(rows.cost, &TrackPositionInfo::cost);
  fill(rows.victoryPoints, &TrackPositionInfo::victoryPoints);
  fill(rows.drawRate, &TrackPositionInfo::drawRate);
  return slots;
}

void SetTrack(Entity& area, const TrackRows& rows) { area.SetAttribute(KavonAttributes::TrackInfo, TrackSlots(rows)); }

}  // namespace game
