#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/json/sound_list.h"
#include "foundation/messages/game_session.h"
#include "foundation/messages/message.h"

// The lobby, where players create, find, join and start games.
namespace foundation {

// ---- Messages from the client to the lobby

struct RegisterLobbyUser : NetworkMessageEvent {
  std::shared_ptr<PlatformToken> token;
  OrderedMap<std::string, std::string> metadata;

  DESCRIBED(RegisterLobbyUser);
};

struct GetLobbyGames : NetworkMessageEvent {
  DESCRIBED(GetLobbyGames);
};

struct CreateLobbyGame : NetworkMessageEvent {
  std::string name;
  int numberOfAIPlayers = 0;
  int numberOfPlayers = 0;  // the seats for people
  std::string matchType;
  std::optional<std::string> password;
  OrderedMap<std::string, std::string> playerMetadata;  // the settings of the creator's own seat
  OrderedMap<std::string, std::string> options;

  DESCRIBED(CreateLobbyGame);
};

struct JoinLobbyGame : NetworkMessageEvent {
  GameID gameID;
  std::optional<std::string> password;
  OrderedMap<std::string, std::string> metadata;

  DESCRIBED(JoinLobbyGame);
};

struct LeaveLobbyGame : NetworkMessageEvent {
  GameID gameID;

  DESCRIBED(LeaveLobbyGame);
};

// Starts a game before all of its seats are taken.
struct StartLobbyGameEarly : NetworkMessageEvent {
  GameID gameID;

  DESCRIBED(StartLobbyGameEarly);
};

struct UpdateLobbyGamePlayerMetadata : NetworkMessageEvent {
  GameID gameID;
  OrderedMap<std::string, std::string> metadata;

  DESCRIBED(UpdateLobbyGamePlayerMetadata);
};

// ---- Messages from the lobby to the client

struct LobbyUserRegistered : NetworkMessageEvent {
  DESCRIBED(LobbyUserRegistered);
};

struct LobbyGameList : NetworkMessageEvent {
  SoundList<KVLPendingGameMetadata> games;

  DESCRIBED(LobbyGameList);
};

struct LobbyGameAdded : NetworkMessageEvent {
  KVLPendingGameMetadata gameSession;
  AccountIDUsernameMetadata account;

  DESCRIBED(LobbyGameAdded);
};

struct LobbyJoined : NetworkMessageEvent {
  KVLPendingGameMetadata gameSession;
  AccountIDUsernameMetadata account;

  DESCRIBED(LobbyJoined);
};

struct LobbyJoinFailed : NetworkMessageEvent {
  std::string message;

  DESCRIBED(LobbyJoinFailed);
};

struct LobbyLeft : NetworkMessageEvent {
  GameID gameID;
  AccountIDUsername account;

  DESCRIBED(LobbyLeft);
};

struct LobbyGameRemoved : NetworkMessageEvent {
  GameID gameID;

  DESCRIBED(LobbyGameRemoved);
};

// The game now runs in this session.
struct LobbyGameStarted : NetworkMessageEvent {
  KVLGameSession gameSession;

  DESCRIBED(LobbyGameStarted);
};

// A matchmaking queue has found a game for the user.
struct MatchFound : NetworkMessageEvent {
  GameID gameID;
  std::vector<AccountID> players;
  OrderedMap<std::string, std::string> gameOptions;

  DESCRIBED(MatchFound);
};

struct LobbyGamePlayerMetadataUpdated : NetworkMessageEvent {
  DESCRIBED(LobbyGamePlayerMetadataUpdated);
};

}  // namespace foundation
