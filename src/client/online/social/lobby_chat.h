#pragma once

#include <cstdint>
#include <string>

#include "client/online/online.h"
#include "foundation/json/sound_list.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Chat in the lobby. The requests and the answers go through the LobbySessionProvider.
namespace client::online {

struct ChatMessage {
  std::int64_t Timestamp = 0;  // set by the service
  foundation::AccountID AccountID;
  std::string ScreenName;
  OrderedMap<std::string, std::string> Metadata;
  std::string Message;
  std::string Game;  // the game that the author plays, by the name that the services use

  RECORD(ChatMessage);
};

// Asks for the lines so far.
struct GetLobbyChat : NetworkMessageEvent {
  DESCRIBED(GetLobbyChat);
};

struct LobbyChatMessages : NetworkMessageEvent {
  SoundList<ChatMessage> Messages;

  DESCRIBED(LobbyChatMessages);
};

// Posts a line.
struct AddLobbyChat : NetworkMessageEvent {
  ChatMessage Message;

  DESCRIBED(AddLobbyChat);
};

// Somebody has posted a line.
struct LobbyChatMessageAdded : NetworkMessageEvent {
  ChatMessage Message;

  DESCRIBED(LobbyChatMessageAdded);
};

}  // namespace client::online
