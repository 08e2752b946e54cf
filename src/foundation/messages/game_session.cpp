/*
 * Names the fields of game sessions, lobby games and join links for JSON, and answers small
 * questions about them. A pending game holds its id in a field, while a hosted one has it only
 * inside `gameSessionID`, from which Game() cuts it. The quoted names of the session records begin
 * with capitals, but those of URLPayload are in lower case.
 */
#include "foundation/messages/game_session.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(KVLGameProperty, void,
                MEMBER(key, "Key"),
                MEMBER(value, "Value"))
DESCRIBE_RECORD(KVLGameSession, void,
                MEMBER(gameProperties, "GameProperties"),
                MEMBER(creatorID, "CreatorId"),
                MEMBER(gameSessionData, "GameSessionData"),
                MEMBER(gameSessionID, "GameSessionId"),
                MEMBER(maximumPlayerSessionCount, "MaximumPlayerSessionCount"),
                MEMBER(currentPlayerSessionCount, "CurrentPlayerSessionCount"),
                MEMBER(name, "Name"),
                MEMBER(port, "Port"),
                MEMBER(ipAddress, "IpAddress"),
                MEMBER(dnsName, "DnsName"))
DESCRIBE_RECORD(KVLPlayerSession, void,
                MEMBER(playerSessionId, "PlayerSessionId"),
                MEMBER(gameSession, "GameSession"))
DESCRIBE_RECORD(KVLPendingGameMetadata, void,
                MEMBER(gameID, "GameId"),
                MEMBER(creatorID, "CreatorId"),
                MEMBER(maximumPlayerSessionCount, "MaximumPlayerSessionCount"),
                MEMBER(aiPlayerCount, "AIPlayerCount"),
                MEMBER(name, "Name"),
                MEMBER(currentPlayerSessionCount, "CurrentPlayerSessionCount"),
                MEMBER(playersInGame, "PlayersInGame"),
                MEMBER(alreadyInGame, "AlreadyInGame"),
                MEMBER(hasPassword, "HasPassword"),
                MEMBER(matchType, "MatchType"),
                MEMBER(options, "GameOptions"))
DESCRIBE_RECORD(URLPayload, void,
                MEMBER(gameSession, "session"),
                MEMBER(platformToken, "platform_token"),
                MEMBER(rejoin, "rejoin"))
// clang-format on

GameID KVLGameSession::Game() const {
  constexpr std::size_t length = 36;
  // Sizes are unsigned, so for a shorter string the subtraction below would wrap around and
  // substr() would throw std::out_of_range instead.
  if (gameSessionID.size() < length) throw std::invalid_argument("This session doesn't name its game");
  // Of 50 characters, the first 14 are skipped and the last 36 are the id. With exactly 36, the
  // whole string is the id.
  return GameID(std::string_view(gameSessionID).substr(gameSessionID.size() - length));
}

bool KVLPendingGameMetadata::IsPlayerInGame(AccountID id) const {
  // Compares account ids only, so a changed username or metadata doesn't matter. An empty list
  // gives false.
  return std::ranges::find(playersInGame, id, &AccountIDUsernameMetadata::accountID) != playersInGame.end();
}

// Leaves out `hasPassword`, `matchType` and `options`.
std::string KVLPendingGameMetadata::ToString() const {
  return fmt::format(
      "KVLPendingGameMetadata(GameID:{}, CreatorID:{}, MaximumPlayerSessionCount:{}, AIPlayerCount: {}, Name: {}, "
      "CurrentPlayerSessionCount: {}, PlayersInGame: {}, AlreadyInGame: {})",
      gameID.ToString(), creatorID.ToString(), maximumPlayerSessionCount, aiPlayerCount, name,
      currentPlayerSessionCount, JoinString(playersInGame, ", "), alreadyInGame);
}

std::string URLPayload::ToString() const {
  // Shows only whether each pointer is set. With a session, no token and `rejoin` true, this gives
  // "URLPayload(GameSession(KVLGameSession),PlatformToken(),Rejoin(true))".
  return fmt::format("URLPayload(GameSession({}),PlatformToken({}),Rejoin({}))", gameSession ? "KVLGameSession" : "",
                     platformToken ? "PlatformToken" : "", rejoin);
}

}  // namespace foundation
