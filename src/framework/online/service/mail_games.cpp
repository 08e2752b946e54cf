/*
 * Describes the requests about mail games for serialization, and gives each field its name in the
 * message.
 */
#include "framework/online/service/mail_games.h"

#include "foundation/json/json.h"

namespace framework::online {

DESCRIBE_AS(ClassKind::Message, DismissPBMGame, void, MEMBER(gameID, "gameID"))
DESCRIBE_AS(ClassKind::Message, RequestPBMFriendMatch, void, MEMBER(participants, "participants"), MEMBER(ai, "ai"),
            MEMBER(aiLevel, "aiLevel"), MEMBER(expansion, "expansion"))

}  // namespace framework::online
