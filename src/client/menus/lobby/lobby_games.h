#pragma once

#include <map>
#include <memory>
#include <vector>

#include "client/core/data/data_provider.h"
#include "client/menus/lobby/pending_game.h"
#include "client/online/session/drosk_session.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/messages/lobby.h"
#include "platform/scene/scene_event.h"

namespace client::menus {

using PendingGamePtr = std::shared_ptr<PendingGameData>;

// The games that wait in the lobby, kept up to date by what the LobbySessionProvider on the same object hears. This is
// Initialized() once the lobby has listed them on the present connection. While another connection is made, the games
// stay as they were.
class KavonLobbyGameProvider final : public DataProvider {
 public:
  // Somebody has joined or left one of the user's games while the user is in a waiting room.
  SceneEvent<> OnPlayerJoinAttendedMatch, OnPlayerLeaveAttendedMatch;

  // Each is the one facet of a composition, and stays the same object for as long as its game is listed.
  const std::map<GameID, PendingGamePtr>& All() const { return games; }
  // None when the game isn't listed.
  PendingGamePtr Find(GameID game) const;

  // A person may have created one game by turns, and joined one live game, at most. This is the user's game of that
  // kind, or none. One that they have given up doesn't count.
  PendingGamePtr GameInTheWay(bool live) const;
  bool CanJoinGame(const PendingGameData& game) const;

  // Lets go of all games, as the visit to the lobby has ended.
  void Forget();

  RECORD(KavonLobbyGameProvider);

 private:
  void onAwake() override;
  void leaveLiveGame();
  void replaceAll(const std::vector<KVLPendingGameMetadata>& records);
  void apply(const KVLPendingGameMetadata& record);
  void added(const LobbyGameAdded& message);
  void removed(GameID game);
  bool mayStart();
  void started(const KVLGameSession& session);
  void joined(const LobbyJoined& message);
  void left(const LobbyLeft& message);
  void tellOfSeat(const PendingGameData& game) const;

  std::map<GameID, PendingGamePtr> games;
  std::vector<Subscription> listening;
  RateLimit starts;
};

}  // namespace client::menus
