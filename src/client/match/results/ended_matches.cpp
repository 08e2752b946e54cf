#include "client/match/results/ended_matches.h"

#include <algorithm>
#include <utility>

#include "client/core/settings/pref_definition.h"
#include "client/match/data/game_options_data.h"
#include "client/match/online/game_service.h"
#include "client/match/pump/match_hub.h"
#include "client/match/results/achievements.h"
#include "client/online/account/account_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/records/game_messages.h"

namespace client::match {
namespace {

constexpr std::size_t mostKept = 10;
// In bytes. Only the log of a match can be longer, and a service could send any.
constexpr std::size_t longestResults = 1'000'000;

PrefDefinition<std::string>& keptMatches() {
  static PrefDefinition<std::string> kept{"endedMatches", "[]", PerAccount};
  return kept;
}

std::string textOf(GameResults results) {
  std::string text = JSON::ToJSON(results);
  if (text.size() <= longestResults) return text;
  results.actionLog.clear();
  return JSON::ToJSON(results);
}

}  // namespace

EndedMatches& EndedMatches::Find() { return Finder::FindOrThrow<EndedMatches>(); }

// Whoever signs out may still sit at a table.
void EndedMatches::onUpdate() {
  const AccountID user = AccountProvider::ID();
  if (!user || user == owner) return;
  // All that counts goes to this account. Whoever has come by a link may have another one.
  const std::string last = Prefs().LastAccount.Get();
  if (!last.empty() && last != user.ToString()) return;
  owner = user;
  matches.clear();
  JSON::TryDeserialize(keptMatches().Get(), matches);
  // The program has ended before the service had answered. To ask again would tell nothing: the request may have
  // arrived.
  for (const EndedMatch& match : matches)
    if (!match.hasCounted) Start(countInTheMenus(match.game, nullptr));
}

void EndedMatches::RecordEndAtTable(const GameResults& results) {
  const KavonMatchHub& hub = KavonMatchHub::Get();
  if (std::ranges::count(hub.LocalPersons(), owner) == 0 || IsKnown(results.gameID)) return;
  count(add(results, hub.Options().Options));
}

void EndedMatches::RecordEndElsewhere(const GameResults& results, OrderedMap<std::string, std::string> options,
                                      std::shared_ptr<const ResignCasualGame> dismissing) {
  if (AccountProvider::ID() != owner || IsKnown(results.gameID)) return;
  add(results, std::move(options));
  store();
  Start(countInTheMenus(results.gameID, std::move(dismissing)));
}

// What is scored at a table belongs to the match there.
Steps<Wait> EndedMatches::countInTheMenus(GameID game, std::shared_ptr<const ResignCasualGame> dismissing) {
  co_yield Until{[dismissing] { return !dismissing || dismissing->Completed(); }};
  co_yield While{[] { return Finder::TryFind<KavonMatchHub>() != nullptr; }};
  EndedMatch* match = find(game);
  if (!match || match->hasCounted) co_return;  // another account has signed in
  if (!dismissing || dismissing->HadSeat() != false) co_return count(*match);
  match->hasCounted = true;  // on another device
  store();
}

void EndedMatches::count(EndedMatch& match) {
  match.hasCounted = true;
  if (const auto results = JSON::Deserialize<GameResults>(match.results))
    match.achievements = RecordEndOfMatch(*results, GameOptionsData(match.options), {owner});
  store();
}

EndedMatch& EndedMatches::add(const GameResults& results, OrderedMap<std::string, std::string> options) {
  if (AccountProvider::ID() == owner) MarkResultsShown(results.gameID);
  if (matches.size() == mostKept) matches.erase(matches.begin());
  return matches.emplace_back(
      EndedMatch{.game = results.gameID, .results = textOf(results), .options = std::move(options)});
}

void EndedMatches::MarkAcknowledged(GameID game) {
  EndedMatch* match = find(game);
  if (!match || std::exchange(match->isAcknowledged, true)) return;
  store();
}

void EndedMatches::MarkUnacknowledged(const GameResults& results) {
  EndedMatch* match = find(results.gameID);
  if (!match) return;
  match->results = textOf(results);
  match->isAcknowledged = false;
  store();
}

EndedMatch* EndedMatches::find(GameID game) {
  const auto found = std::ranges::find(matches, game, &EndedMatch::game);
  return found == matches.end() ? nullptr : &*found;
}

const EndedMatch* EndedMatches::NextUnacknowledged() const {
  if (AccountProvider::ID() != owner) return nullptr;  // somebody else has just signed in
  const auto found = std::ranges::find(matches, false, &EndedMatch::isAcknowledged);
  return found == matches.end() ? nullptr : &*found;
}

bool EndedMatches::IsKnown(GameID game) const {
  return std::ranges::count(matches, game, &EndedMatch::game) > 0 || (AccountProvider::ID() && WereResultsShown(game));
}

bool EndedMatches::IsAcknowledged(GameID game) const {
  const auto found = std::ranges::find(matches, game, &EndedMatch::game);
  return found == matches.end() ? IsKnown(game) : found->isAcknowledged;
}

std::vector<std::string> EndedMatches::AchievementsOf(GameID game) const {
  const auto found = std::ranges::find(matches, game, &EndedMatch::game);
  return found == matches.end() ? std::vector<std::string>() : found->achievements;
}

void EndedMatches::store() {
  // The service may yet tell of a match with which all is done.
  for (EndedMatch& match : matches)
    if (match.hasCounted && match.isAcknowledged) match.results.clear();
  if (AccountProvider::ID() == owner) keptMatches().Set(JSON::ToJSON(matches));
}

// clang-format off
DESCRIBE_RECORD(EndedMatch, void,
                MEMBER(game, "game"),
                MEMBER(results, "results"),
                MEMBER(options, "options"),
                MEMBER(hasCounted, "hasCounted"),
                MEMBER(isAcknowledged, "wasTold"),
                MEMBER(achievements, "achievements"))
// clang-format on
DESCRIBE_RECORD(EndedMatches, void)

}  // namespace client::match
