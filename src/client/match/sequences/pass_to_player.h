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

// Wraps a message that has no command class of its own. Running this command does nothing, but the sequence that
// contains the command can read the message.
class KavonGameMessageContainer final : public Command {
 public:
  explicit KavonGameMessageContainer(std::shared_ptr<GameMessage> message) : Message(std::move(message)) {}

  const std::shared_ptr<const GameMessage> Message;

 private:
  Steps<Wait> execute() override { co_return; }
};

// Clears the views that depend on who holds the device. They stay empty until it is handed over.
void HideSeat();

// Hands the device to another player, behind a curtain that announces this. Nothing of the new player is shown before
// the curtain is dismissed, and everything of the old one is gone before it has lifted.
class PassToPlayerSequence final : public SequenceCommand {
 public:
  PassToPlayerSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
