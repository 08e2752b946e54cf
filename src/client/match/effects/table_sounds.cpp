/*
 * Chooses and plays the short sounds of the table. PlayTableSound() forwards to the TableSounds
 * service if the scene has one, and otherwise stays silent. SoundOfMove() picks only a name, which
 * may be empty, and Play() ignores empty names, so its result can be passed on unchecked. The
 * service itself waits for the match to arrive before it watches the turn's phase and starts the
 * music.
 */
#include "client/match/effects/table_sounds.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/host/load_board.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "client/ui/audio/background_audio.h"
#include "client/ui/audio/sounds.h"
#include "foundation/commands/finder.h"
#include "game/entities/entity_names.h"
#include "game/match/presentation_names.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double secondsBetweenEqualSounds = 0.25;

}  // namespace

void PlayTableSound(std::string_view sound) {
  if (auto* sounds = Finder::TryFind<TableSounds>()) sounds->Play(sound);
}

// The checks go from special to general, and the first match wins: a card that returns to the hand
// in an "Undo" sequence gives "Undo" and not "CardDraw".
std::string_view SoundOfMove(std::string_view sequenceName, const EntityComponent& entity, const EntityComponent* start,
                             const EntityComponent& dest) {
  using enum KavonEntityFlags;
  if (sequenceName.starts_with("Undo")) return "Undo";
  if (sequenceName == SequenceNames::RefillDeckFromDiscard) return "Shuffle";
  if (Is(entity, Card)) return dest.EntityName() == EntityNames::Hand ? "CardDraw" : "CardPlay";
  if (Is(entity, Item)) return "Piece";

  const bool wasOnBoard = start && Is(*start, BoardNode);
  if (!Is(dest, BoardNode)) return wasOnBoard ? "Remove" : "";
  // A building that appears on the board gives "Build", but one that goes from one board node to
  // another gives "Move".
  return wasOnBoard ? "Move" : Is(entity, Building) ? "Build" : "Piece";
}

void TableSounds::Play(std::string_view sound) {
  if (sound.empty() || AudioUtil::MatchStartAudioSkip) return;
  const double now = Clock::Main().UnscaledTime();
  const auto [last, isFirst] = begunAt.emplace(sound, now);
  // A suppressed repeat doesn't renew the time. Requests at 0, 0.2 and 0.3 seconds play at 0 and
  // 0.3, so a steady stream of requests is thinned out and not silenced.
  if (!isFirst && now - last->second < secondsBetweenEqualSounds) return;
  last->second = now;
  AudioUtil::Play(sound);
  Sounded.Raise(sound);
}

void TableSounds::start() {
  arrival = KavonMatchHub::Get().MatchArrived.Listen([this] {
    SetModel(Shared(MatchEntities().Playmat()->GetOne<TurnPhaseData>()));
    OrThrow(Object().Find<BackgroundAudio>()).PlayTrack("Music", EnumUtil::ToString(CurrentlyLoadedBoardMapLayout()));
  });
}

// The first phase has no sound, because the beginning of the turn already has one.
void TableSounds::dirtyUpdate() {
  // The new phase is stored even if no sound follows, so each change is considered once.
  const bool changed = std::exchange(phase, Model()->Phase()) != Model()->Phase();
  if (changed && phase > Phases::Birdsong && IsOwnTurn()) Play("Phase");
}

DESCRIBE_RECORD(TableSounds, void)

}  // namespace client::match
