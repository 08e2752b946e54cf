#pragma once

#include <memory>
#include <string>
#include <utility>

#include "foundation/messages/message.h"

// A sequence groups the messages of one step of the rules, so that the client can show them together.
namespace foundation {

class ReadOnlyAttributes;

// Carries a message of a match, and names the sequence to which it belongs.
struct SequenceMessage : NetworkMessageEvent, IGameMessage {
  SequenceID sequenceID;
  std::shared_ptr<IGameMessage> msg;

  SequenceMessage() = default;
  SequenceMessage(SequenceID sequenceID, std::shared_ptr<IGameMessage> msg)
      : sequenceID(sequenceID), msg(std::move(msg)) {}

  // Returns the match to which `msg` belongs.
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
