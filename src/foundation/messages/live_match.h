#pragma once

#include <string>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Messages between the client and the host of a live match.
namespace foundation {

struct JoinGameSession : NetworkMessageEvent {
  std::string gameSessionID;
  std::string playerSessionID;
  std::string token;
  OrderedMap<std::string, std::string> metadata;
  bool ackClientMessages = false;  // asks the host to acknowledge the client's messages

  DESCRIBED(JoinGameSession);
};

struct ReJoinGameSession : NetworkMessageEvent {
  std::string gameSessionID;
  std::string playerSessionID;
  std::string token;
  OrderedMap<std::string, std::string> metadata;
  bool fastReconnect = false;
  bool ackClientMessages = false;

  DESCRIBED(ReJoinGameSession);
};

struct GameSessionJoined : NetworkMessageEvent {
  std::string gameSessionID;
  AccountID playerAccountID;
  std::string playerScreenName;

  DESCRIBED(GameSessionJoined);
};

struct GameSessionLeft : NetworkMessageEvent {
  std::string gameSessionID;
  AccountID playerAccountID;
  std::string playerScreenName;

  DESCRIBED(GameSessionLeft);
};

struct JoinGameError : NetworkMessageEvent {
  std::string error;

  std::string ToString() const override;
  DESCRIBED(JoinGameError);
};

struct GameError : NetworkMessageEvent {
  std::string error;

  std::string ToString() const override;
  DESCRIBED(GameError);
};

// Acknowledges the message with this counter.
struct AckMsg : NetworkMessageEvent {
  std::string counter;

  DESCRIBED(AckMsg);
};

struct PingMsg : NetworkMessageEvent {
  DESCRIBED(PingMsg);
};

struct PongMsg : NetworkMessageEvent {
  DESCRIBED(PongMsg);
};

// The service has taken a player out of the game.
struct ServerResign : NetworkMessageEvent {
  std::string gameSessionID;
  AccountID accountID;

  DESCRIBED(ServerResign);
};

// The client leaves the session but stays in the game.
struct LeaveWithoutResigningSession : NetworkMessageEvent {
  DESCRIBED(LeaveWithoutResigningSession);
};

// The player leaves a game that is played turn by turn, to go on to another game.
struct CancelPBMTurn : Object {
  GameID gameID;

  CancelPBMTurn() = default;
  explicit CancelPBMTurn(GameID gameID) : gameID(gameID) {}
  DESCRIBED(CancelPBMTurn);
};

// Tells a player who has resigned how this changed their rating.
struct ResignedFromGame : GameMessage {
  int eloChange = 0;
  int newEloRating = 0;

  DESCRIBED(ResignedFromGame);
};

}  // namespace foundation
