/*
 * Ends the match as one sequence of steps. The PostGameCheck event runs before the results are
 * built, so whatever it changes can still count. The same results then feed the achievement
 * events, the analytics and the final clean-up.
 */
#include "game/turn/game_over.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/match/kavon_match.h"
#include "game/match/match_analytics.h"
#include "game/records/game_messages.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

using enum Factions;

// Wendrik and SecondWendrik share one event. A faction without a row here gets no event of its
// own.
constexpr std::pair<Factions, const char*> factionEvents[] = {
    {OstrelBryx, "ostrel_win"},      {SkerraDynasties, "skerra_win"}, {FenlowAlliance, "fenlow_win"},
    {Wendrik, "wendrik_win"},        {SecondWendrik, "wendrik_win"},  {VessaCult, "cult_win"},
    {EbblingCompany, "ebbling_win"},
};

// The partnership may be noted on one entry only. If Wendrik's entry names OstrelBryx, Wendrik
// passes the first test and OstrelBryx the second, so both partners count.
bool isInCoalition(const GameResultsEntry& entry, const GameResults& results) {
  return entry.coalitionFaction != Invalid ||
         std::ranges::count(results.results, entry.faction, &GameResultsEntry::coalitionFaction) > 0;
}

}  // namespace

std::vector<std::string> GameOverEventsForPlayer(const GameResultsEntry& entry, const GameResults& results,
                                                 const KavonPlayerEntity* skerra) {
  std::vector<std::string> events;
  // If the attribute was never set, this counts as no turmoil. The faction needn't have won.
  if (skerra && entry.faction == SkerraDynasties &&
      !skerra->GetAttributeValue(KavonAttributes::HasTurmoiledThisGame, false))
    events.push_back("avoid_turmoil");
  if (entry.didWin && isInCoalition(entry, results)) events.push_back("coalition_win");
  // A wanderer uses a dominance card to join a coalition, which has an event of its own.
  if (entry.wasDominanceWin && !FactionUtils::IsWanderer(entry.faction)) events.push_back("dominance_win");
  for (const auto& [faction, event] : factionEvents) {
    if (faction == entry.faction) events.push_back(event);
  }
  return events;
}

ActionPtr GameOver(KavonMatch& match) {
  const auto steps = [&match]() -> Steps<ActionPtr> {
    co_yield FireEvent("PostGameCheck", match);
    // Held by the coroutine across its yields, so that the entries stay valid while the loop waits
    // for an event.
    const std::shared_ptr<GameResults> results = match.BuildGameResults();
    for (const GameResultsEntry& entry : results->results) {
      std::vector<std::string> events =
          GameOverEventsForPlayer(entry, *results, match.GetPlayerForFaction(SkerraDynasties));
      if (!events.empty()) co_yield GeneralAchievementEvent(entry.accountID, std::move(events), match);
    }
    MatchAnalytics::GameEnded(match, *results);
    co_yield match.CleanupAndSendGameResults(results);
  };
  return AsAction(steps, match);
}

}  // namespace game
