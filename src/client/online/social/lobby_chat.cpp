#include "client/online/social/lobby_chat.h"

#include "foundation/json/json.h"

namespace client::online {

// clang-format off
DESCRIBE_RECORD(ChatMessage, void,
                MEMBER(Timestamp, "timestamp"),
                MEMBER(AccountID, "accountID"),
                MEMBER(ScreenName, "screenName"),
                MEMBER(Metadata, "metadata"),
                MEMBER(Message, "message"),
                MEMBER(Game, "game"))
DESCRIBE(GetLobbyChat, NetworkMessageEvent)
DESCRIBE(LobbyChatMessages, NetworkMessageEvent,
         MEMBER(Messages, "messages"))
DESCRIBE(AddLobbyChat, NetworkMessageEvent,
         MEMBER(Message, "message"))
DESCRIBE(LobbyChatMessageAdded, NetworkMessageEvent,
         MEMBER(Message, "message"))
// clang-format on

}  // namespace client::online
