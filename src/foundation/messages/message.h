#pragma once

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace foundation {

// The base of most messages between the rules, the client and the services. A message is identified by the name of its
// class, which must be registered before such a message can be read.
struct NetworkMessageEvent : Object {
  DESCRIBED(NetworkMessageEvent);

 protected:
  NetworkMessageEvent() = default;
};

// A message of one match.
class IGameMessage {
 public:
  virtual ~IGameMessage() = default;
  // The match that the message belongs to.
  virtual GameID Game() const = 0;
};

struct GameMessage : NetworkMessageEvent, IGameMessage {
  GameID gameID;

  GameID Game() const override { return gameID; }
  DESCRIBED(GameMessage);

 protected:
  GameMessage() = default;
};

// Returns the text that logs show for a message, whatever its class.
std::string TextOf(const IGameMessage& message);

}  // namespace foundation
