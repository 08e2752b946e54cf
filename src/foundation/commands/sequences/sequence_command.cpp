/*
 * Prints a sequence command as an indented tree, and runs the children of a serial sequence in
 * order.
 */
#include "foundation/commands/sequences/sequence_command.h"

namespace foundation {
namespace {

// Only a SequenceCommand is searched for children; other commands are leaves. A grandchild has
// depth 2 and is indented by four spaces.
void appendTree(std::string& text, const Command& command, std::size_t depth) {
  text.append(2 * depth, ' ');
  text += command.ToString() + "\n";
  if (auto* parent = dynamic_cast<const SequenceCommand*>(&command)) {
    for (const CommandPtr& child : parent->sequence) appendTree(text, *child, depth + 1);
  }
}

}  // namespace

SequenceCommand::SequenceCommand(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
    : id(id), name(std::move(name)), sequence(std::move(sequence)) {}

void SequenceCommand::SetAttributes(std::shared_ptr<ReadOnlyAttributes> given) {
  // The pointer must never be null, because Attributes() and FindAttribute() dereference it
  // without a check.
  attributes = given ? std::move(given) : std::make_shared<ReadOnlyAttributes>();
}

std::string SequenceCommand::LogMessage() const {
  std::string text;
  appendTree(text, *this, 0);
  return text;
}

Steps<Wait> SerialSequence::executeSequence() {
  // This runs even if there are no children.
  preExecute();
  for (const CommandPtr& child : sequence) {
    co_yield Each(StepsOf(child));
  }
}

}  // namespace foundation
