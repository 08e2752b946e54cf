#include "client/match/sequences/turn_pace.h"

#include <algorithm>
#include <utility>

#include "client/match/data/game_options_data.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/watching.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// After the player has watched for `Leisure` seconds, the pace of the game increases by this much per second.
constexpr double growth = 0.6;
// If it were faster, nobody could see where the pieces come from.
constexpr double fastest = 2.5;

constexpr double secondsForCard = 3.5, secondsForNextCard = 1.5;

// The pace of the game while a recap is skipped.
constexpr double flight = 50;

bool isTurnByTurn() {
  const auto* host = Finder::TryFind<VarneMatch>();
  return host && host->User() && !host->IsLive();
}

}  // namespace

TurnPace& TurnPace::Get() { return Finder::FindOrThrow<TurnPace>(); }

bool TurnPace::PlayerOnlyWatches() const {
  return ease.use_count() == 1 && !IsOwnTurn() && !Selection::Get().CurrentOffer() &&
         !KavonMatchHub::Get().Options().IsTutorial();
}

void TurnPace::onUpdate() {
  if (!TryMatchEntities()) return;
  Clock& clock = Clock::Main();
  const double passed = clock.DeltaTime() / clock.Pace();
  const int now = MatchEntities().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0);
  if (std::exchange(turn, now) != now) watched = 0;
  const bool looksOn = PlayerOnlyWatches();
  const auto& pump = Finder::FindOrThrow<KavonMatchMessageConsumer>();
  if (pump.Idle() || pump.HoldsBack())
    watched = std::max(0.0, watched - passed);
  else if (looksOn)
    watched += passed;
  // Remembers that the player has watched something, so that IsRecap() may return true. Watching the setup of a new
  // match isn't enough, because a recap shows what the player has missed. `now` is 0 during the setup.
  hasLookedOn |= watched > 0 && now > 0;
  recap = recap && isTurnByTurn() && (pump.HoldsBack() || !(pump.Idle() || Selection::Get().CurrentOffer()));
  skips = skips && recap;
  clock.SetPace(skips ? flight : looksOn ? std::clamp(1 + growth * (watched - Leisure), 1.0, fastest) : 1);
}

void TurnPace::GiveTimeToRead(std::size_t cards) {
  // Cards that arrive while others are still being read extend the time.
  unread = reading.Ended() ? cards : unread + cards;
  reading = Start(TimeToRead(secondsForCard + secondsForNextCard * static_cast<double>(unread - 1)));
}

void TurnPace::onDestroy() { Clock::Main().SetPace(1); }

bool PlayerOnlyWatches() {
  const auto* pace = TryMatchEntities() ? Finder::TryFind<TurnPace>() : nullptr;
  return pace && pace->PlayerOnlyWatches();
}

Steps<Wait> TimeToRead(double seconds) {
  const Ref<const TurnPace> turns = Finder::TryFind<TurnPace>();
  for (; seconds > 0 && !(turns && turns->Skips()); seconds -= Clock::Main().DeltaTime() / Clock::Main().Pace())
    co_yield NextFrame{};
}

DESCRIBE_RECORD(TurnPace, void)

}  // namespace client::match
