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
// The longest results that are stored whole, in bytes. Longer ones are stored without their log. A service could send a
// log of any length.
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

// Loads the matches of a user who has signed in. They stay loaded when the user signs out, because one of them may
// still be on the playmat.
void EndedMatches::onUpdate() {
  const AccountID user = AccountProvider::ID();
  if (!user || user == owner) return;
  // Achievements always count for LastAccount. If the user has opened a link to an online match, the link may have
  // signed in another account for that match. The ended matches of such an account are ignored.
  const std::string last = Prefs().LastAccount.Get();
  if (!last.empty() && last != user.ToString()) return;
  owner = user;
  matches.clear();
  JSON::TryDeserialize(keptMatches().Get(), matches);
  // The program ended before the achievements in these matches were recorded, so record them now. Don't ask the service
  // first whether another device has done so. The service could only say whether a match is still on the user's list,
  // and an earlier request of this device may have removed it.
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

// Records the user's achievements and points in `game`. If a match is open, this first waits until it is closed,
// because anything recorded before would count for that match.
Steps<Wait> EndedMatches::countInTheMenus(GameID game, std::shared_ptr<const ResignCasualGame> dismissing) {
  co_yield Until{[dismissing] { return !dismissing || dismissing->Completed(); }};
  co_yield While{[] { return Finder::TryFind<KavonMatchHub>() != nullptr; }};
  EndedMatch* match = find(game);
  if (!match || match->hasCounted) co_return;  // `matches` was loaded again, because another account has signed in
  if (!dismissing || dismissing->HadSeat() != false) co_return count(*match);
  match->hasCounted = true;  // another device has recorded the achievements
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
  // The results of a match are only needed until its achievements are recorded and the user knows how it has ended. The
  // match itself stays in the list, because the service may still send messages about it.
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
