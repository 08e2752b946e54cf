#pragma once

#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Messages about games that begin, go on and end. "PBM" stands for games that are played turn by turn, without
// everybody being online at the same time.
namespace foundation {

struct AccountIDUsername {
  AccountID accountID;
  std::string username;

  std::string ToString() const;
  RECORD(AccountIDUsername);
};

// A seat of a game: who sits there, and the settings of the seat.
struct AccountIDUsernameMetadata {
  AccountID accountID;
  std::string username;
  OrderedMap<std::string, std::string> metadata;

  std::string ToString() const;
  RECORD(AccountIDUsernameMetadata);
};

struct GameNameScorePair {
  std::string name;
  int score = 0;
};

// The player was removed from the game for not answering in time.
struct IdleResignFromGame : GameMessage {
  DESCRIBED(IdleResignFromGame);
};

struct PBMMatchFound : NetworkMessageEvent {
  GameID gameID;
  std::vector<AccountIDUsernameMetadata> playerSlots;
  OrderedMap<std::string, std::string> gameOptions;
  std::string gameName;

  DESCRIBED(PBMMatchFound);
};

struct PBMTurnReady : NetworkMessageEvent {
  GameID gameID;
  std::vector<AccountIDUsernameMetadata> playerSlots;
  OrderedMap<std::string, std::string> gameOptions;
  int turnNumber = 0;
  std::string gameName;

  DESCRIBED(PBMTurnReady);
};

struct PBMGameResigned : NetworkMessageEvent {
  GameID gameID;
  std::vector<AccountIDUsernameMetadata> playerSlots;
  OrderedMap<std::string, std::string> gameOptions;
  std::string gameName;

  DESCRIBED(PBMGameResigned);
};

// A message that reports the end of a game. Games may add classes of their own with more details.
class IPBMGameEnded {
 public:
  virtual ~IPBMGameEnded() = default;
  virtual GameID GetGameID() const = 0;
};

struct PBMGameEnded : NetworkMessageEvent, IPBMGameEnded {
  GameID gameID;
  std::vector<AccountIDUsername> players;

  GameID GetGameID() const override { return gameID; }
  DESCRIBED(PBMGameEnded);
};

struct ResignPBMGame : Object {
  GameID gameID;

  ResignPBMGame() = default;
  explicit ResignPBMGame(GameID gameID) : gameID(gameID) {}
  DESCRIBED(ResignPBMGame);
};

}  // namespace foundation
