#pragma once

#include <map>
#include <memory>
#include <vector>

#include "client/core/data/data_provider.h"
#include "client/menus/lobby/pending_game.h"
#include "client/online/session/drosk_session.h"
#include "foundation/messages/lobby.h"
#include "platform/scene/scene_event.h"

namespace client::menus {

using PendingGamePtr = std::shared_ptr<PendingGameData>;

// The games that wait in the lobby, kept up to date by what the LobbySessionProvider on its object hears. It is
// Initialized() once that has listed them on the present connection, and keeps what it has while another one is made.
class KavonLobbyGameProvider final : public DataProvider {
 public:
  // Somebody has joined or left a game of the user, who is in a waiting room.
  SceneEvent<> OnPlayerJoinAttendedMatch, OnPlayerLeaveAttendedMatch;

  // Each is the one facet of a composition, and stays the same object for as long as its game is listed.
  const std::map<GameID, PendingGamePtr>& All() const { return games; }
  // None when it isn't listed.
  PendingGamePtr Find(GameID game) const;

  // A person has one game by turns that they have created, and one live game that they have joined, at most. What they
  // have given up doesn't count.
  // It is none while there is no such game.
  PendingGamePtr GameInTheWay(bool live) const;
  bool CanJoinGame(const PendingGameData& game) const;

  // For the end of a visit.
  void Forget();

  RECORD(KavonLobbyGameProvider);

 private:
  void onAwake() override;
  void leaveLiveGame();
  void replaceAll(const std::vector<KVLPendingGameMetadata>& records);
  void apply(const KVLPendingGameMetadata& record);
  void added(const LobbyGameAdded& message);
  void removed(GameID game);
  void started(const KVLGameSession& session);
  void joined(const LobbyJoined& message);
  void left(const LobbyLeft& message);
  void tellOfSeat(const PendingGameData& game) const;

  std::map<GameID, PendingGamePtr> games;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
