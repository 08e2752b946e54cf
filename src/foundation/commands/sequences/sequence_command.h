#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/attributes/attributes.h"
#include "foundation/commands/command.h"
#include "foundation/ids/typed_id.h"

namespace foundation {

// Shows a sequence of match messages to the player. Its children are the commands for the elements of the sequence; the
// subclass decides how and when they run. The command has the same attributes as the sequence.
class SequenceCommand : public Command, public IHasAttributes {
 public:
  const SequenceID id;
  const std::string name;
  const std::vector<CommandPtr> sequence;

  // nullptr stands for an empty set.
  void SetAttributes(std::shared_ptr<ReadOnlyAttributes> attributes);
  const ReadOnlyAttributes& Attributes() const { return *attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes->FindAttribute(key); }

  // Returns the command and all commands below it, one per line, each indented by its depth.
  std::string LogMessage() const;
  std::string StartMessage() const override { return "Executing:\n" + LogMessage(); }

 protected:
  SequenceCommand(SequenceID id, std::string name, std::vector<CommandPtr> sequence);

  Steps<Wait> execute() override { return executeSequence(); }
  virtual Steps<Wait> executeSequence() = 0;

 private:
  std::shared_ptr<ReadOnlyAttributes> attributes = std::make_shared<ReadOnlyAttributes>();
};

// Runs its children one after another.
class SerialSequence : public SequenceCommand {
 public:
  SerialSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

 protected:
  Steps<Wait> executeSequence() override;
  // Called before the first child runs.
  virtual void preExecute() {}
};

}  // namespace foundation
