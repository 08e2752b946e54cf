#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/commands/sequences/match_sequence.h"
#include "foundation/commands/sequences/sequence_command.h"

namespace foundation {

// Knows which command presents the sequences of a name. Each command gets the attributes of its sequence.
class ISequenceToCommandFactory {
 public:
  virtual ~ISequenceToCommandFactory() = default;
  // None when there is no command for the name. `isRoot` tells an outermost sequence from one within another.
  virtual std::shared_ptr<SequenceCommand> Create(SequenceID id, const std::string& name,
                                                  const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                  const std::vector<CommandPtr>& sequence, bool isRoot) = 0;
  // The command for sequences without one of their own.
  virtual std::shared_ptr<SequenceCommand> Generic(SequenceID id, const std::string& name,
                                                   const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                   const std::vector<CommandPtr>& sequence) = 0;
};

// Knows which command presents a message.
class IMessageToCommandFactory {
 public:
  virtual ~IMessageToCommandFactory() = default;
  virtual CommandPtr Create(const ObjectPtr& message) = 0;
};

// Makes commands of what a match has told.
class SequenceCommandFactory {
 public:
  SequenceCommandFactory(std::shared_ptr<ISequenceToCommandFactory> sequenceFactory,
                         std::shared_ptr<IMessageToCommandFactory> messageFactory);

  // The command of an outermost element. The children of a sequence come first, then the sequence. A sequence within
  // another that has no command of its own is replaced by its children; an outermost one becomes generic.
  CommandPtr GetCommand(const SequenceElement& element);

  // Whether these two are worth a warning.
  bool warnOnCollapse = false;
  bool warnOnGenericSequence = false;

 private:
  std::vector<CommandPtr> children(const MatchSequence& sequence);
  CommandPtr messageCommand(const std::shared_ptr<IGameMessage>& message);

  std::shared_ptr<ISequenceToCommandFactory> sequenceFactory;
  std::shared_ptr<IMessageToCommandFactory> messageFactory;
};

}  // namespace foundation
