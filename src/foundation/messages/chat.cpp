/*
 * Names the fields of the chat messages for JSON and formats a chat message as a line of text.
 */
#include "foundation/messages/chat.h"

#include <fmt/chrono.h>

#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(GameChatMessage, void,
                MEMBER(timestamp, "timestamp"),
                MEMBER(accountID, "accountID"),
                MEMBER(screenName, "screenName"),
                MEMBER(metadata, "metadata"),
                MEMBER(message, "message"))
DESCRIBE(GetGameChat, NetworkMessageEvent)
DESCRIBE(GameChatMessages, NetworkMessageEvent,
         MEMBER(messages, "messages"))
DESCRIBE(AddGameChat, NetworkMessageEvent,
         MEMBER(message, "message"))
DESCRIBE(GameChatAdded, NetworkMessageEvent,
         MEMBER(message, "message"))
// clang-format on

std::string GameChatMessage::ToString() const {
  // gmtime() takes seconds, so the division drops the milliseconds: 1'500 becomes 1 and prints as
  // 1970-01-01 00:00:01. The account and the metadata are left out.
  return fmt::format("[{:%Y-%m-%d %H:%M:%S}] {} : {}", fmt::gmtime(timestamp / 1000), screenName, message);
}

}  // namespace foundation
