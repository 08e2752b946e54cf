#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/commands/sequences/sequence_command.h"

namespace foundation {
struct GameMessage;
}

namespace client::match {

// Keeps a message that has no command of its own, for its sequence to read.
class KavonGameMessageContainer final : public Command {
 public:
  explicit KavonGameMessageContainer(std::shared_ptr<GameMessage> message) : Message(std::move(message)) {}

  const std::shared_ptr<const GameMessage> Message;

 private:
  Steps<Wait> execute() override { co_return; }
};

// Takes away what only the seat at the device may see, until the device is handed over.
void HideSeat();

// Hands the device to another seat, behind a curtain that names it. Nothing of the new seat is shown before the curtain
// was dismissed, and all of the old one is gone before it has lifted.
class PassToPlayerSequence final : public SequenceCommand {
 public:
  PassToPlayerSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
