#pragma once

#include <vector>

#include "foundation/messages/message.h"
#include "framework/online/online.h"

// What the game server is asked about games that are played by mail ("PBM").
namespace framework::online {

// The user has seen how it ended.
struct DismissPBMGame final : Object {
  GameID gameID;

  DismissPBMGame() = default;
  explicit DismissPBMGame(GameID gameID) : gameID(gameID) {}
  DESCRIBED(DismissPBMGame);
};

// A PBMMatchFound answers it.
struct RequestPBMFriendMatch final : Object {
  std::vector<AccountID> participants;
  int ai = 0;
  int aiLevel = 5;
  // With the factions that didn't come with the first game.
  bool expansion = true;

  DESCRIBED(RequestPBMFriendMatch);
};

}  // namespace framework::online
