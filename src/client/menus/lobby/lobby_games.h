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

// The games that wait in the lobby, kept up to date by the messages of the LobbySessionProvider on the same object.
// Initialized() returns true once the lobby has listed the games on the current connection. While the connection is
// being restored, the games stay as they were.
class KavonLobbyGameProvider final : public DataProvider {
 public:
  // Somebody has joined or left one of the user's games while the user is in a waiting room.
  SceneEvent<> OnPlayerJoinAttendedMatch, OnPlayerLeaveAttendedMatch;

  // Each game is the only component of its own DataComposition, and stays the same object while it is listed.
  const std::map<GameID, PendingGamePtr>& All() const { return games; }
  // Returns nullptr if the game isn't listed.
  PendingGamePtr Find(GameID game) const;

  // A user can join only one live game, and create only one game that is played turn by turn. Returns the live game
  // that the user has joined or, if `live` is false, the turn-by-turn game that the user has created or taken over.
  // Returns nullptr if there is none, or if the user has given it up.
  PendingGamePtr GameInTheWay(bool live) const;
  bool CanJoinGame(const PendingGameData& game) const;

  // Removes all games, because the visit to the lobby has ended.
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
