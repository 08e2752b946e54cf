/*
 * Builds the analytics events for the start of a match, a resignation and the end. Each event
 * function collects its values in a map, withScenario() adds the keys about the scenario, and
 * send() wraps name and map in a message for the analytics manager. Nothing is kept between calls,
 * so an event shows the match as it is at that moment. SetupMatch() therefore stores the analytics
 * ID before it calls GameStarted().
 */
#include "game/match/match_analytics.h"

#include "foundation/analytics/analytics.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/analytics_records.h"
#include "game/records/game_messages.h"
#include "game/setup/match_init_data.h"
#include "runtime/clock.h"

namespace game::MatchAnalytics {
namespace {

// Writes the records as JSON text and parses that again, which turns a vector of typed records
// into a generic Value that fits in an event's map.
template <class T>
Value asValue(const std::vector<T>& records) {
  return JSON::Parse<Value>(JSON::ToJSON(records));
}

// Lists the seats in the order of `match.players`, with their current state. A person who resigned
// and was replaced by the computer is thus a person in GameStarted, but a computer player in
// GameEnded.
Value playersOf(const KavonMatch& match) {
  std::vector<PlayerType> seats;
  for (const KavonPlayerEntity* player : match.players) {
    seats.push_back({.acctID = player->accountID,
                     .isAI = player->IsAI(),
                     .aiLevel = player->GetAttributeValue(KavonAttributes::AILevel, -1),
                     .clientPlatform = player->GetAttributeValue(KavonAttributes::ClientPlatform, "unknown"),
                     .clientVersion = player->GetAttributeValue(KavonAttributes::ClientVersion, "0.0.0.0"),
                     .faction = player->faction,
                     .wendrikCharacter = WendrikCharacter(*player)});
  }
  return asValue(seats);
}

Value::Map withScenario(const KavonMatch& match, Value::Map data) {
  const std::string& scenario = match.matchInitData->scenarioName;
  data["scenario_name"] = scenario.empty() ? "Unknown" : scenario;
  // The IDs differ if SetupMatch() made a new one because all games of the scenario share a game
  // ID. For "Practice", "game_id" is then the new ID and "scenario_id" the shared one. Otherwise
  // the key is left out.
  if (match.gameID != match.AnalyticsGameID()) data["scenario_id"] = match.gameID;
  return data;
}

void send(std::string name, Value::Map data) {
  AnalyticsSingleton::GetManager().LogAnalyticsMessage(Make<BaseAnalyticsMessage>(std::move(name), std::move(data)));
}

}  // namespace

void GameStarted(const KavonMatch& match) {
  send("GameStarted", withScenario(match, {{"occurred", Clock::Main().LocalMilliseconds()},
                                           {"game_id", match.AnalyticsGameID()},
                                           {"game_type", match.GetGameType()},
                                           {"players", playersOf(match)},
                                           {"coop_mode", match.matchInitData->CooperativeMode()},
                                           {"chosen_map", match.matchInitData->chosenMap}}));
}

// HandleResignGame() and HandleResignGameAsync() call this before the seat is handed over, so the
// match still has its earlier state here.
void GameResigned(const KavonMatch& match, const AccountID& account, bool wasTimeout) {
  send("GameResigned", withScenario(match, {{"occurred", Clock::Main().LocalMilliseconds()},
                                            {"game_id", match.AnalyticsGameID()},
                                            {"account_id", account},
                                            {"game_type", match.GetGameType()},
                                            {"was_timeout", wasTimeout}}));
}

void GameEnded(const KavonMatch& match, const GameResults& results) {
  std::vector<AccountID> winners;
  std::vector<PlayerScore> scores;
  for (const GameResultsEntry& entry : results.results) {
    // Winners are listed in addition to their scores: each entry adds a score, and `winners` stays
    // empty if nobody won.
    if (entry.didWin) winners.push_back(entry.accountID);
    scores.push_back({entry.accountID, entry.score});
  }
  // For this one event, the service expects the misspelled key "occured".
  Value::Map data = withScenario(match, {{"occured", Clock::Main().LocalMilliseconds()},
                                         {"game_id", match.AnalyticsGameID()},
                                         {"game_type", match.GetGameType()},
                                         {"game_winners", asValue(winners)},
                                         {"players_scores", asValue(scores)},
                                         {"game_rounds", match.playmat->OnTurn()},
                                         {"players", playersOf(match)}});
  // This works on the map itself, so it has to come before the map is moved into send().
  match.AddDeviceIDForAnalyticsIfOfflineMatch(data);
  send("GameEnded", std::move(data));
}

}  // namespace game::MatchAnalytics
