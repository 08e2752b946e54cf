#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/menus/menus.h"
#include "engine/match/save_data.h"
#include "foundation/util/ordered_map.h"
#include "game/setup/faction_utils.h"

// The online games in which the user has a seat, running and finished. Nothing here depends on a screen or a service.

namespace client::menus {

// Returns the name to show for a seat, as plain text. A computer's name is in the current language.
std::string SeatName(const AccountIDUsernameMetadata& seat);
// Returns whether the computer has taken over the seat of a person, whose name the seat still has.
bool IsPlayedFor(const AccountIDUsernameMetadata& seat);

// A game as the service has listed it. Parts of the data were written by other players' programs, so values that make
// no sense are ignored.
struct ReconnectableGame {
  struct Player {
    std::string name;
    Factions faction = Factions::Invalid;
    // Whether the game waits for this player.
    bool isCurrent = false;
    bool isUser = false;

    bool operator==(const Player&) const = default;
  };

  ReconnectableGame(const SaveMetaData& entry, AccountID user);

  GameID ID;
  OrderedMap<std::string, std::string> Options;
  std::string GameName;
  // Four at most.
  std::vector<Player> Players;
  bool IsLive = false;
  // Whether the rules run on the players' own devices, and the service only keeps the state.
  bool IsByMail = false;
  std::optional<std::chrono::seconds> TurnTimer;
  // In milliseconds since 1970.
  std::int64_t CreatedAt = 0, LastMove = 0;
  // The GameResults message as JSON text; empty while the game runs.
  std::string Results;
  // Also true while the user is asked something in another player's turn.
  bool IsOwnTurn = false;

  bool IsComplete() const { return !Results.empty(); }
  bool operator==(const ReconnectableGame&) const = default;
};

// The data component that holds one of the user's games, for the row that shows this game in a list.
struct ReconnectableGameData final : DataComponent {
  explicit ReconnectableGameData(ReconnectableGame game) : Game(std::move(game)) {}

  const ReconnectableGame Game;
};

class ReconnectableGamesData final : public VersionedModel {
 public:
  // Games that wait for the user come first, and otherwise newer games before older ones. The composition of a game is
  // only replaced when something about the game has changed.
  const std::vector<DataCompositionPtr>& Games() const { return games; }
  // Returns nullptr if the game isn't listed.
  const ReconnectableGame* Find(GameID game) const;
  std::size_t OwnTurnCount() const;

  // Marks the data as changed only if the new list differs from the old one.
  void UpdateWith(const std::vector<SaveMetaData>& entries, AccountID user);
  // Removes the game for good, even if the service goes on listing it for a while.
  void Remove(GameID game);
  bool WasRemoved(GameID game) const { return removed.contains(game); }
  // Also forgets which games were removed.
  void Clear();

 private:
  std::vector<DataCompositionPtr> games;
  std::set<GameID> removed;
};

}  // namespace client::menus
