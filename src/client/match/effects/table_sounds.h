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

// Plays a sound of content/sound/, unless the same one has only just begun: what happens together is heard once. An
// empty name is silence.
void PlayTableSound(std::string_view sound);

// How it sounds when an entity goes from one pile to another in a sequence. `start` is none for what appears.
std::string_view SoundOfMove(std::string_view sequenceName, const EntityComponent& entity, const EntityComponent* start,
                             const EntityComponent& dest);

// The service behind PlayTableSound(). It also plays the music of the map, through the BackgroundAudio beside it, and
// marks the phases of the player's own turn.
class TableSounds final : public VersionedView<TurnPhaseData> {
 public:
  void Play(std::string_view sound);
  // With each sound that begins.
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
