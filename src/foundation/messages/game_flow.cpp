/*
 * Names the fields of the messages about a game's course for JSON, and formats the two player
 * records as text. The quoted names are not uniform: the seats are "playerSlots" when a match is
 * found or resigned, but "players" when a turn is ready. PBMGameEnded uses "players" as well, for
 * records without metadata.
 */
#include "foundation/messages/game_flow.h"

#include <fmt/format.h>

#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(AccountIDUsername, void,
                MEMBER(accountID, "accountID"),
                MEMBER(username, "username"))
DESCRIBE_RECORD(AccountIDUsernameMetadata, void,
                MEMBER(accountID, "accountID"),
                MEMBER(username, "username"),
                MEMBER(metadata, "metadata"))
DESCRIBE(IdleResignFromGame, GameMessage)
DESCRIBE(PBMMatchFound, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(playerSlots, "playerSlots"),
         MEMBER(gameOptions, "gameOptions"),
         MEMBER(gameName, "gameName"))
DESCRIBE(PBMTurnReady, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(playerSlots, "players"),
         MEMBER(gameOptions, "gameOptions"),
         MEMBER(turnNumber, "turnNumber"),
         MEMBER(gameName, "gameName"))
DESCRIBE(PBMGameResigned, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(playerSlots, "playerSlots"),
         MEMBER(gameOptions, "gameOptions"),
         MEMBER(gameName, "gameName"))
DESCRIBE(PBMGameEnded, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(players, "players"))
DESCRIBE_AS(ClassKind::Message, ResignPBMGame, void,
            MEMBER(gameID, "gameID"))
// clang-format on

std::string AccountIDUsername::ToString() const {
  // The text starts with the type, since the other record prints the same two fields.
  return fmt::format("AccountIDUsername({},{})", accountID.ToString(), username);
}

// Leaves out `metadata`, so seats that differ only in their settings give the same text.
std::string AccountIDUsernameMetadata::ToString() const {
  return fmt::format("AccountIDUsernameMetadata({},{})", accountID.ToString(), username);
}

}  // namespace foundation
