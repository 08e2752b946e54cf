#pragma once

#include <memory>
#include <string>
#include <utility>

#include "foundation/messages/message.h"

// A sequence holds together the messages of one step of the rules, so that they can be shown as one.
namespace foundation {

class ReadOnlyAttributes;

// Carries a message of a match, and names the sequence to which it belongs.
struct SequenceMessage : NetworkMessageEvent, IGameMessage {
  SequenceID sequenceID;
  std::shared_ptr<IGameMessage> msg;

  SequenceMessage() = default;
  SequenceMessage(SequenceID sequenceID, std::shared_ptr<IGameMessage> msg)
      : sequenceID(sequenceID), msg(std::move(msg)) {}

  // The match of the message carried.
  GameID Game() const override { return msg ? msg->Game() : GameID(); }
  std::string ToString() const override;
  DESCRIBED(SequenceMessage);
};

struct StartSequence : GameMessage {
  SequenceID sequenceID;
  std::string name;  // tells how the sequence is presented
  std::shared_ptr<ReadOnlyAttributes> attributes;

  std::string ToString() const override;
  DESCRIBED(StartSequence);
};

struct StopSequence : GameMessage {
  SequenceID sequenceID;
  std::string name;

  std::string ToString() const override;
  DESCRIBED(StopSequence);
};

}  // namespace foundation
