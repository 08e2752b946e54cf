#pragma once

#include <optional>
#include <string>

#include "client/core/data/versioned_view.h"
#include "client/match/data/playmat_data.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// Beside the BackgroundAudio: has the music change with the phase of the turn. A phase that passes by, or for which the
// map has no track, leaves it as it is.
//
//   "audioOverrides": {"Fall": {"Birdsong": "FallBirdsong", "Daylight": "Fall"}}
class AudioPhaseMapToggle final : public VersionedView<TurnPhaseData> {
 public:
  // By the names of maps and phases.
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
