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

// The online games in which the user has a seat, running and finished. Nothing here knows a screen or a service.

namespace client::menus {

// A person's name as it is shown, or a computer's in the language in use. It is plain text.
std::string SeatName(const AccountIDUsernameMetadata& seat);
// Whether the computer has taken over the seat of a person, who is still named there.
bool IsPlayedFor(const AccountIDUsernameMetadata& seat);

// One of them at one moment. Other players' programs have written parts of its entry: a value that makes no sense is
// passed over, and the others count.
struct ReconnectableGame {
  struct Player {
    std::string name;
    Factions faction = Factions::Invalid;
    // The game waits for them.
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
  // Each plays on their own device, and the service only keeps what has become of it.
  bool IsByMail = false;
  std::optional<std::chrono::seconds> TurnTimer;
  // In milliseconds since 1970.
  std::int64_t CreatedAt = 0, LastMove = 0;
  // The message as JSON text; empty while the game runs.
  std::string Results;
  // Also while the user is asked something in another's turn.
  bool IsOwnTurn = false;

  bool IsComplete() const { return !Results.empty(); }
  bool operator==(const ReconnectableGame&) const = default;
};

// The same as the one facet of a row.
struct ReconnectableGameData final : DataComponent {
  explicit ReconnectableGameData(ReconnectableGame game) : Game(std::move(game)) {}

  const ReconnectableGame Game;
};

class ReconnectableGamesData final : public VersionedModel {
 public:
  // Those that wait for the user come first, and among equals the newer. A game keeps its composition for as long as
  // nothing about it changes, so those that stay also stay in their order.
  const std::vector<DataCompositionPtr>& Games() const { return games; }
  // None unless it is listed.
  const ReconnectableGame* Find(GameID game) const;
  std::size_t OwnTurnCount() const;

  // It is a change only where the list is another one after it.
  void UpdateWith(const std::vector<SaveMetaData>& entries, AccountID user);
  // For good: the service may take a while to stop listing it.
  void Remove(GameID game);
  bool WasRemoved(GameID game) const { return removed.contains(game); }
  // Forgets the removed ones, too.
  void Clear();

 private:
  std::vector<DataCompositionPtr> games;
  std::set<GameID> removed;
};

}  // namespace client::menus
