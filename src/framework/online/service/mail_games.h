#pragma once

#include <vector>

#include "foundation/messages/message.h"
#include "framework/online/online.h"

// Requests to the game server about games that are played by mail ("PBM").
namespace framework::online {

// The user has seen how the game ended, and removes it from the list.
struct DismissPBMGame final : Object {
  GameID gameID;

  DismissPBMGame() = default;
  explicit DismissPBMGame(GameID gameID) : gameID(gameID) {}
  DESCRIBED(DismissPBMGame);
};

// Starts a game with friends. The server answers with a PBMMatchFound.
struct RequestPBMFriendMatch final : Object {
  std::vector<AccountID> participants;
  int ai = 0;
  int aiLevel = 5;
  // Whether the factions of the expansion take part.
  bool expansion = true;

  DESCRIBED(RequestPBMFriendMatch);
};

}  // namespace framework::online
