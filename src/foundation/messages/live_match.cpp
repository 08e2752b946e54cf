/*
 * Names the fields of the live match messages for JSON, and makes the text of the two error
 * messages. Joining and rejoining share their names except for "fastReconnect", which only a
 * rejoin has, so a change to one usually concerns the other. GameSessionJoined and GameSessionLeft
 * have the same fields, as do the two errors, so only the type of the message tells them apart.
 * CancelPBMTurn derives from Object rather than NetworkMessageEvent, so it is described as a
 * message by its kind and without a base.
 */
#include "foundation/messages/live_match.h"

#include <fmt/format.h>

#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE(JoinGameSession, NetworkMessageEvent,
         MEMBER(gameSessionID, "gameSessionID"),
         MEMBER(playerSessionID, "playerSessionID"),
         MEMBER(token, "token"),
         MEMBER(metadata, "metadata"),
         MEMBER(ackClientMessages, "ackClientMessages"))
DESCRIBE(ReJoinGameSession, NetworkMessageEvent,
         MEMBER(gameSessionID, "gameSessionID"),
         MEMBER(playerSessionID, "playerSessionID"),
         MEMBER(token, "token"),
         MEMBER(metadata, "metadata"),
         MEMBER(fastReconnect, "fastReconnect"),
         MEMBER(ackClientMessages, "ackClientMessages"))
DESCRIBE(GameSessionJoined, NetworkMessageEvent,
         MEMBER(gameSessionID, "gameSessionID"),
         MEMBER(playerAccountID, "playerAccountID"),
         MEMBER(playerScreenName, "playerScreenName"))
DESCRIBE(GameSessionLeft, NetworkMessageEvent,
         MEMBER(gameSessionID, "gameSessionID"),
         MEMBER(playerAccountID, "playerAccountID"),
         MEMBER(playerScreenName, "playerScreenName"))
DESCRIBE(JoinGameError, NetworkMessageEvent,
         MEMBER(error, "error"))
DESCRIBE(GameError, NetworkMessageEvent,
         MEMBER(error, "error"))
DESCRIBE(AckMsg, NetworkMessageEvent,
         MEMBER(counter, "counter"))
DESCRIBE(PingMsg, NetworkMessageEvent)
DESCRIBE(PongMsg, NetworkMessageEvent)
DESCRIBE(ServerResign, NetworkMessageEvent,
         MEMBER(gameSessionID, "gameSessionID"),
         MEMBER(accountID, "accountID"))
DESCRIBE(LeaveWithoutResigningSession, NetworkMessageEvent)
DESCRIBE_AS(ClassKind::Message, CancelPBMTurn, void,
         MEMBER(gameID, "gameID"))
DESCRIBE(ResignedFromGame, GameMessage,
         MEMBER(eloChange, "eloChange"),
         MEMBER(newEloRating, "newEloRating"))
// clang-format on

std::string JoinGameError::ToString() const { return fmt::format("JoinGameError({})", error); }

// The prefix is all that separates this text from that of a JoinGameError with the same `error`.
std::string GameError::ToString() const { return fmt::format("GameError({})", error); }

}  // namespace foundation
