/*
 * Splits the time between calls of Watch() among turns: each call credits the whole interval since
 * the last one to the turn that it finds now, or drops it if a check fails.
 */
#include "support/player/turn_times.h"

#include <utility>

#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "runtime/clock.h"

namespace client::match {

void TurnTimes::Watch() {
  const double now = Clock::Main().Time();
  // The exchange must come before the early returns. Otherwise time that doesn't count would be
  // added to the next turn that does. At a pace of 4, 2 seconds on the clock count as 0.5.
  const double passed = (now - std::exchange(watchedAt, now)) / Clock::Main().Pace();
  const EntityComponent& playmat = *MatchEntities().Playmat();
  const EntityComponent* player = playmat.GetOne<ActivePlayerData>().CurrentTurnPlayer();
  if (!player || !IsComputer(*player) || !PlayerOnlyWatches()) return;
  if (playmat.GetOne<TurnPhaseData>().Phase() == Phases::Setup) return;
  const int number = playmat.GetAttributeValue(TCAttributes::OnTurn, 0);
  const std::string seat(EnumUtil::ToString(player->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid)));
  if (turns.empty() || turns.back().number != number || turns.back().seat != seat) turns.push_back({seat, number, 0});
  turns.back().seconds += passed;
}

}  // namespace client::match
