#pragma once

#include <cstdint>
#include <string>

#include "foundation/json/sound_list.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Chat within a match.
namespace foundation {

struct GameChatMessage {
  std::int64_t timestamp = 0;  // milliseconds since 1970
  AccountID accountID;
  std::string screenName;
  OrderedMap<std::string, std::string> metadata;
  std::string message;

  std::string ToString() const;
  RECORD(GameChatMessage);
};

// Asks for the chat messages so far.
struct GetGameChat : NetworkMessageEvent {
  DESCRIBED(GetGameChat);
};

struct GameChatMessages : NetworkMessageEvent {
  SoundList<GameChatMessage> messages;

  DESCRIBED(GameChatMessages);
};

// Posts a chat message.
struct AddGameChat : NetworkMessageEvent {
  GameChatMessage message;

  DESCRIBED(AddGameChat);
};

// Somebody has posted a chat message.
struct GameChatAdded : NetworkMessageEvent {
  GameChatMessage message;

  DESCRIBED(GameChatAdded);
};

}  // namespace foundation
