#pragma once

#include <optional>
#include <string>

#include "client/core/data/versioned_view.h"
#include "client/match/data/playmat_data.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// Changes the music with the phase of the turn, through the BackgroundAudio on the same object. If the phase is very
// short, or the map has no track for it, the music stays as it is.
//
//   "audioOverrides": {"Fall": {"Birdsong": "FallBirdsong", "Daylight": "Fall"}}
class AudioPhaseMapToggle final : public VersionedView<TurnPhaseData> {
 public:
  // The names of tracks, by the name of the map and that of the phase.
  OrderedMap<std::string, OrderedMap<std::string, std::string>> audioOverrides;

  RECORD(AudioPhaseMapToggle);

 private:
  void start() override;
  void dirtyUpdate() override;
  Steps<Wait> playLater(Phases phase);

  std::optional<Phases> phase;
  RoutineHandle changing;
  Subscription arrival;
};

}  // namespace client::match
