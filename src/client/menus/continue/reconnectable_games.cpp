/*
 * Turns the entries of the service into the games that the menus list. The constructor of
 * ReconnectableGame reads one entry from the point of view of the user.
 * ReconnectableGamesData::UpdateWith() filters the entries, keeps the existing row of each
 * unchanged game, and sorts the result. Remove() and UpdateWith() share the set of removed games,
 * which lasts until Clear().
 */
#include "client/menus/continue/reconnectable_games.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <tuple>
#include <utility>

#include "client/core/data/most_listed.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/pending_game.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/settings/constants.h"
#include "engine/match/game_options.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "game/content/factions.h"
#include "game/setup/game_options.h"

namespace client::menus {
namespace {

// Serves as the projection for searching and sorting. The reference points into the row, and is
// valid only as long as the row exists.
const ReconnectableGame& gameIn(const DataCompositionPtr& row) { return row->GetOne<ReconnectableGameData>().Game; }

Factions factionAt(const AccountIDUsernameMetadata& seat) {
  const auto faction = EnumUtil::TryParse<Factions>(OptionIn(seat.metadata, KavonGameOptions::Faction));
  // A name can parse as a faction and still not be available to players. Such a value also becomes
  // Invalid.
  return faction && std::ranges::count(AllAvailableFactions(), *faction) ? *faction : Factions::Invalid;
}

bool waitsFor(const SaveMetaData& entry, AccountID account) {
  if (!account) return false;  // a computer
  // If anyone has to make a selection, only those players are waited for. If it is A's turn but B
  // has to select, the result is true for B and false for A.
  return entry.selectionPlayers.empty() ? entry.MyTurn(account) : std::ranges::count(entry.selectionPlayers, account);
}

}  // namespace

std::string SeatName(const AccountIDUsernameMetadata& seat) {
  // Only a computer's name is tried as a key for a text, so a person whose name happens to equal a
  // key keeps it.
  const std::optional<std::string> localized = seat.accountID ? std::nullopt : L::TryLocalize(seat.username);
  return localized ? *localized : ShownName(Trimmed(seat.username));
}

// Returns true if the computer plays the seat, but the seat has the name of a person. A computer that has played from
// the start is named after its faction instead.
bool IsPlayedFor(const AccountIDUsernameMetadata& seat) {
  if (seat.accountID || L::TryLocalize(seat.username)) return false;
  const Factions faction = factionAt(seat);
  // Without a valid faction there is no computer name to compare with, so the seat counts as a
  // person's.
  return faction == Factions::Invalid || seat.username != L::LT(AIPlayerName(faction));
}

// IsComplete() reads Results, so Results must stay declared before IsOwnTurn. MyTurn() is asked as
// well, so a user whose turn it is keeps IsOwnTurn while another player has to select.
ReconnectableGame::ReconnectableGame(const SaveMetaData& entry, AccountID user)
    : ID(entry.gameID),
      Options(entry.options),
      GameName(entry.gameName),
      CreatedAt(entry.createdAt),
      LastMove(entry.lastMove),
      Results(entry.gameResults.value_or("")),
      IsOwnTurn(!IsComplete() && (entry.MyTurn(user) || waitsFor(entry, user))) {
  for (const AccountIDUsernameMetadata& seat : entry.names | std::views::take(KavonConstants::MaxMatchPlayers))
    Players.push_back({IsPlayedFor(seat) ? L::LT("playonline.activegames.playedfor", {SeatName(seat)}) : SeatName(seat),
                       factionAt(seat), !IsComplete() && waitsFor(entry, seat.accountID), seat.accountID == user});

  IsLive = MatchTypeIn(entry.options) == KavonMatchTypes::LiveType;
  IsByMail = OptionIn(entry.options, TCGameOptions::GameType) == TCGameOptions::PBM;
  TurnTimer = TurnTimerIn(entry.options);
}

const ReconnectableGame* ReconnectableGamesData::Find(GameID game) const {
  const auto found = std::ranges::find(games, game, [](const DataCompositionPtr& row) { return gameIn(row).ID; });
  return found == games.end() ? nullptr : &gameIn(*found);
}

std::size_t ReconnectableGamesData::OwnTurnCount() const {
  return std::ranges::count_if(games, &ReconnectableGame::IsOwnTurn, gameIn);
}

void ReconnectableGamesData::UpdateWith(const std::vector<SaveMetaData>& entries, AccountID user) {
  std::vector<DataCompositionPtr> updated;
  // Starting from the removed games lets a single insertion reject both these and duplicates. Of
  // several entries with the same ID, the first wins.
  std::set<GameID> passedOver = removed;
  for (const SaveMetaData& entry : entries) {
    if (updated.size() == MostListed) break;
    if (!entry.gameID || !passedOver.insert(entry.gameID).second) continue;
    ReconnectableGame game(entry, user);
    const auto same = std::ranges::find(games, game, gameIn);
    // Reusing the row of an equal game keeps its pointer, on which the comparison with the old
    // list below relies.
    updated.push_back(same != games.end() ? *same : Compose(ReconnectableGameData(std::move(game))));
  }
  // Descending order puts true before false: a game created at 100 that waits for the user
  // precedes one created at 900 that doesn't. The ID settles ties, so the order doesn't vary
  // between updates.
  std::ranges::sort(updated, std::greater(), [](const DataCompositionPtr& row) {
    const ReconnectableGame& game = gameIn(row);
    return std::tuple(game.IsOwnTurn, game.CreatedAt, game.ID);
  });
  if (updated == games) return;
  games = std::move(updated);
  markDirty();
}

void ReconnectableGamesData::Remove(GameID game) {
  // The ID is remembered even if the game isn't listed now, since a later answer may still contain
  // it.
  removed.insert(game);
  if (std::erase_if(games, [&](const DataCompositionPtr& row) { return gameIn(row).ID == game; })) markDirty();
}

void ReconnectableGamesData::Clear() {
  games.clear();
  removed.clear();
  markDirty();
}

}  // namespace client::menus
