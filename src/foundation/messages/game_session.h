#pragma once

#include <string>
#include <vector>

#include "foundation/messages/game_flow.h"
#include "foundation/messages/platform_token.h"

// Games as the game service knows them: hosted ones, and those that still wait in the lobby.
namespace foundation {

struct KVLGameProperty {
  std::string key;
  std::string value;

  RECORD(KVLGameProperty);
};

// A hosted game.
struct KVLGameSession {
  std::vector<KVLGameProperty> gameProperties;
  AccountID creatorID;
  std::string gameSessionData;
  std::string gameSessionID;
  int maximumPlayerSessionCount = 0;
  int currentPlayerSessionCount = 0;
  std::string name;
  int port = 0;
  std::string ipAddress;
  std::string dnsName;

  // Returns the id of the game, which is the end of `gameSessionID`. Throws std::invalid_argument if `gameSessionID`
  // doesn't end with an id.
  GameID Game() const;
  RECORD(KVLGameSession);
};

// A player's seat in a hosted game.
struct KVLPlayerSession {
  std::string playerSessionId;
  KVLGameSession gameSession;

  RECORD(KVLPlayerSession);
};

// A game that waits for players.
struct KVLPendingGameMetadata {
  GameID gameID;
  AccountID creatorID;
  int maximumPlayerSessionCount = 0;
  int aiPlayerCount = 0;
  std::string name;
  int currentPlayerSessionCount = 0;
  std::vector<AccountIDUsernameMetadata> playersInGame;
  bool alreadyInGame = false;
  bool hasPassword = false;
  std::string matchType;
  OrderedMap<std::string, std::string> options;

  bool IsPlayerInGame(AccountID id) const;
  std::string ToString() const;
  RECORD(KVLPendingGameMetadata);
};

// The content of a link that opens the program to join a hosted game.
struct URLPayload {
  std::shared_ptr<KVLGameSession> gameSession;
  std::shared_ptr<PlatformToken> platformToken;
  bool rejoin = false;

  // Leaves out the content of the token.
  std::string ToString() const;
  RECORD(URLPayload);
};

}  // namespace foundation
