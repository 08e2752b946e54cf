/*
 * Follows the phase of the turn once the match has arrived, and changes the track when a phase has
 * lasted long enough.
 */
#include "client/match/effects/phase_music.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/host/load_board.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/ui/audio/background_audio.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// In seconds. Shorter phases, such as those of computer players, don't change the music.
constexpr double shortestPhase = 3;

}  // namespace

void AudioPhaseMapToggle::start() {
  arrival = KavonMatchHub::Get().MatchArrived.Listen(
      [this] { SetModel(Shared(MatchEntities().Playmat()->GetOne<TurnPhaseData>())); });
}

void AudioPhaseMapToggle::dirtyUpdate() {
  const std::optional<Phases> now = Model()->Phase();
  // Other changes of the data leave the phase equal and so don't restart the countdown.
  if (std::exchange(phase, now) == now || !now) return;
  // If one phase gives way to the next after 2 seconds, its track is never started; the countdown
  // begins anew for the next.
  changing.Stop();
  changing = Start(playLater(*now));
}

Steps<Wait> AudioPhaseMapToggle::playLater(Phases lasting) {
  co_yield RealSeconds{shortestPhase};
  // The map is looked up after the wait. A map or phase without an entry leaves the music alone.
  const auto* tracks = audioOverrides.Find(EnumUtil::ToString(CurrentlyLoadedBoardMapLayout()));
  const std::string* track = tracks ? tracks->Find(EnumUtil::ToString(lasting)) : nullptr;
  if (track) OrThrow(Object().Find<BackgroundAudio>()).PlayTrack("Music", *track);
}

DESCRIBE_RECORD(AudioPhaseMapToggle, void, MEMBER(audioOverrides, "audioOverrides"))

}  // namespace client::match
