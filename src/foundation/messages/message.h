#pragma once

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace foundation {

// The base of whatever travels between the rules, the client and the services. A message is known by the name of its
// class, so its class must be registered before one can be read.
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

// How a message of unknown kind shows in logs.
std::string TextOf(const IGameMessage& message);

}  // namespace foundation
