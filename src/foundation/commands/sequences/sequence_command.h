#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/attributes/attributes.h"
#include "foundation/commands/command.h"
#include "foundation/ids/typed_id.h"

namespace foundation {

// Presents a sequence of a match. The commands of what the sequence holds are its children; how and when they run is
// for each kind of sequence to say. It shows the attributes of the sequence as its own.
class SequenceCommand : public Command, public IHasAttributes {
 public:
  const SequenceID id;
  const std::string name;
  const std::vector<CommandPtr> sequence;

  // None stands for an empty set.
  void SetAttributes(std::shared_ptr<ReadOnlyAttributes> attributes);
  const ReadOnlyAttributes& Attributes() const { return *attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes->FindAttribute(key); }

  // The command and all below it, one a line, each indented by its depth.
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
  // Comes before the first child.
  virtual void preExecute() {}
};

}  // namespace foundation
