#include "foundation/messages/lobby.h"

#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE(RegisterLobbyUser, NetworkMessageEvent,
         MEMBER(token, "token"),
         MEMBER(metadata, "metadata"))
DESCRIBE(GetLobbyGames, NetworkMessageEvent)
DESCRIBE(CreateLobbyGame, NetworkMessageEvent,
         MEMBER(name, "name"),
         MEMBER(numberOfAIPlayers, "numberOfAIPlayers"),
         MEMBER(numberOfPlayers, "numberOfPlayers"),
         MEMBER(matchType, "matchType"),
         MEMBER(password, "password"),
         MEMBER(playerMetadata, "playerOptions"),
         MEMBER(options, "options"))
DESCRIBE(JoinLobbyGame, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(password, "password"),
         MEMBER(metadata, "metadata"))
DESCRIBE(LeaveLobbyGame, NetworkMessageEvent,
         MEMBER(gameID, "gameID"))
DESCRIBE(StartLobbyGameEarly, NetworkMessageEvent,
         MEMBER(gameID, "gameID"))
DESCRIBE(UpdateLobbyGamePlayerMetadata, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(metadata, "metadata"))

DESCRIBE(LobbyUserRegistered, NetworkMessageEvent)
DESCRIBE(LobbyGameList, NetworkMessageEvent,
         MEMBER(games, "games"))
DESCRIBE(LobbyGameAdded, NetworkMessageEvent,
         MEMBER(gameSession, "gameSession"),
         MEMBER(account, "account"))
DESCRIBE(LobbyJoined, NetworkMessageEvent,
         MEMBER(gameSession, "gameSession"),
         MEMBER(account, "account"))
DESCRIBE(LobbyJoinFailed, NetworkMessageEvent,
         MEMBER(message, "message"))
DESCRIBE(LobbyLeft, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(account, "account"))
DESCRIBE(LobbyGameRemoved, NetworkMessageEvent,
         MEMBER(gameID, "gameID"))
DESCRIBE(LobbyGameStarted, NetworkMessageEvent,
         MEMBER(gameSession, "gameSession"))
DESCRIBE(MatchFound, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(players, "players"),
         MEMBER(gameOptions, "gameOptions"))
DESCRIBE(LobbyGamePlayerMetadataUpdated, NetworkMessageEvent)
// clang-format on

}  // namespace foundation
