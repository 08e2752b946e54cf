#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/commands/sequences/match_sequence.h"
#include "foundation/commands/sequences/sequence_command.h"

namespace foundation {

// Creates the commands that show sequences of match messages, depending on the names of the sequences. Each command
// gets the attributes of its sequence.
class ISequenceToCommandFactory {
 public:
  virtual ~ISequenceToCommandFactory() = default;
  // Returns nullptr if there is no command for the name. `isRoot` is true for an outermost sequence, and false for one
  // within another.
  virtual std::shared_ptr<SequenceCommand> Create(SequenceID id, const std::string& name,
                                                  const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                  const std::vector<CommandPtr>& sequence, bool isRoot) = 0;
  // Returns a command that can show any sequence, whatever its name.
  virtual std::shared_ptr<SequenceCommand> Generic(SequenceID id, const std::string& name,
                                                   const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                   const std::vector<CommandPtr>& sequence) = 0;
};

// Creates the commands that show messages.
class IMessageToCommandFactory {
 public:
  virtual ~IMessageToCommandFactory() = default;
  virtual CommandPtr Create(const ObjectPtr& message) = 0;
};

// Creates the commands that show the sequences and messages of a match.
class SequenceCommandFactory {
 public:
  SequenceCommandFactory(std::shared_ptr<ISequenceToCommandFactory> sequenceFactory,
                         std::shared_ptr<IMessageToCommandFactory> messageFactory);

  // Returns the command for a single message, or for a sequence that isn't part of another one. For a sequence, the
  // commands for its children are created first.
  //
  // For some names of sequences, there is no command. A nested sequence with such a name is replaced by its children,
  // and an outermost one gets the generic command.
  CommandPtr GetCommand(const SequenceElement& element);

  // If these are true, a warning is logged when there is no command for the name of a sequence: `warnOnCollapse` is for
  // nested sequences, and `warnOnGenericSequence` for outermost ones.
  bool warnOnCollapse = false;
  bool warnOnGenericSequence = false;

 private:
  std::vector<CommandPtr> children(const MatchSequence& sequence);
  CommandPtr messageCommand(const std::shared_ptr<IGameMessage>& message);

  std::shared_ptr<ISequenceToCommandFactory> sequenceFactory;
  std::shared_ptr<IMessageToCommandFactory> messageFactory;
};

}  // namespace foundation
