/*
 * Builds the commands for a match sequence from the bottom up, as the sequence factory needs the
 * finished child commands. GetCommand() handles the outermost element, and children() calls itself
 * for each nested sequence. Both turn messages into commands through messageCommand().
 */
#include "foundation/commands/sequences/sequence_command_factory.h"

#include "runtime/log.h"

namespace foundation {

SequenceCommandFactory::SequenceCommandFactory(std::shared_ptr<ISequenceToCommandFactory> sequenceFactory,
                                               std::shared_ptr<IMessageToCommandFactory> messageFactory)
    : sequenceFactory(std::move(sequenceFactory)), messageFactory(std::move(messageFactory)) {}

CommandPtr SequenceCommandFactory::GetCommand(const SequenceElement& element) {
  if (!element.IsSequence()) {
    // A lone message becomes the only child of a generic sequence, so it too is shown by a
    // sequence command.
    return sequenceFactory->Generic(SequenceID::Empty, "Generic", std::make_shared<ReadOnlyAttributes>(),
                                    {messageCommand(element.AsMessage())});
  }
  const MatchSequence& sequence = element.AsSequence();
  const std::vector<CommandPtr> commands = children(sequence);
  if (auto command = sequenceFactory->Create(sequence.sequenceID, sequence.name, sequence.attributes, commands, true)) {
    return command;
  }
  if (warnOnGenericSequence) LogWarning("Playing root sequence as generic: " + sequence.name);
  return sequenceFactory->Generic(sequence.sequenceID, sequence.name, sequence.attributes, commands);
}

std::vector<CommandPtr> SequenceCommandFactory::children(const MatchSequence& parent) {
  std::vector<CommandPtr> commands;
  for (const SequenceElement& element : parent.elements) {
    if (!element.IsSequence()) {
      commands.push_back(messageCommand(element.AsMessage()));
      continue;
    }
    const MatchSequence& sequence = element.AsSequence();
    const std::vector<CommandPtr> inner = children(sequence);
    if (auto command = sequenceFactory->Create(sequence.sequenceID, sequence.name, sequence.attributes, inner, false)) {
      commands.push_back(std::move(command));
    } else {
      if (warnOnCollapse) LogWarning("Collapsing sequence upward: " + sequence.name);
      // The children take the place of their sequence, in order. If a parent holds m1, a sequence
      // of m2 and m3, and m4, its list becomes m1, m2, m3, m4. The name and attributes of the
      // collapsed sequence are dropped.
      commands.insert(commands.end(), inner.begin(), inner.end());
    }
  }
  return commands;
}

CommandPtr SequenceCommandFactory::messageCommand(const std::shared_ptr<IGameMessage>& message) {
  if (!message) LogInfo("The message IS null");
  // A null message is still passed to the factory, as a null pointer.
  return messageFactory->Create(std::dynamic_pointer_cast<Object>(message));
}

}  // namespace foundation
