#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/versioned_view.h"
#include "client/match/data/playmat_data.h"
#include "runtime/event.h"

namespace client::match {

// Plays a sound from content/sound/, unless the same sound has only just begun: so several equal events at once are
// heard as one. An empty name plays nothing.
void PlayTableSound(std::string_view sound);

// Returns the sound of an entity that moves from one pile to another in a sequence. `start` is nullptr for an entity
// that appears.
std::string_view SoundOfMove(std::string_view sequenceName, const EntityComponent& entity, const EntityComponent* start,
                             const EntityComponent& dest);

// The service behind PlayTableSound(). It also plays the music of the map, through the BackgroundAudio on the same
// object. On the player's own turn, it plays a sound when the daylight or the evening begins.
class TableSounds final : public VersionedView<TurnPhaseData> {
 public:
  void Play(std::string_view sound);
  // Raised with the name of each sound that begins.
  Event<std::string_view> Sounded;

  RECORD(TableSounds);

 private:
  void start() override;
  void dirtyUpdate() override;

  std::map<std::string, double, std::less<>> begunAt;
  std::optional<Phases> phase;
  Subscription arrival;
};

}  // namespace client::match
