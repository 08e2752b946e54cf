#pragma once

#include <memory>

#include "client/core/data/flavored_class_factory.h"
#include "client/match/nodes/selection_node.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "runtime/component.h"

namespace framework::match {

// A command that runs during one step of a question. It enters only when the command of the previous step has left, so
// the screen never shows parts of both.
class SelectionCommand : public Command {
 public:
  // `fromCancel` means that this step doesn't follow from the previous one: the player went back, or another question
  // has begun.
  SelectionCommand(std::shared_ptr<SelectionCommand> previous, bool fromCancel);

  // Returns whether the step is over, so that idle() must end.
  bool Finished() const { return finished || cancelled; }
  // Returns whether the command has finished its first function, enterFromAdvance() or enterFromCancel().
  bool InIdle() const { return inIdle; }

 protected:
  // Returns the current step of the question, or nullptr. This may already be another step than the one for which the
  // command runs.
  static SelectionNode* Node();

  virtual Steps<Wait> idle() { return {}; }
  virtual Steps<Wait> enterFromAdvance() { return {}; }
  virtual Steps<Wait> exitFromAdvance() { return {}; }
  virtual Steps<Wait> enterFromCancel() { return enterFromAdvance(); }
  virtual Steps<Wait> exitFromCancel() { return exitFromAdvance(); }

 private:
  Steps<Wait> execute() final;

  std::shared_ptr<SelectionCommand> previous;
  bool finished = false, cancelled = false, inIdle = false, exited = false;
  Subscription questionEnds;
};
using SelectionCommandPtr = std::shared_ptr<SelectionCommand>;

// Does nothing. Runs while no question is open, or while the question's step has no command of its own.
class NullSelectionCommand final : public SelectionCommand {
 public:
  using SelectionCommand::SelectionCommand;
};

// Returns the table of the commands for each kind of step in a question.
FlavoredClassFactory<SelectionCommand, SelectionCommandPtr, bool>& SelectionNodeCommands();

// The service that runs a command for each step of a question. Each command begins with enterFromAdvance() or
// enterFromCancel(), which must end before the next command can start. A step that begins and ends in the meantime is
// skipped.
class FlavoredSelectionNodeCommandFactory final : public Component {
 public:
  bool logging = false;

  // Returns whether a command runs for the current step of a question. Also returns true while the command of the
  // previous step is still ending.
  bool InSelection() const;

  RECORD(FlavoredSelectionNodeCommandFactory);

 private:
  void onStart() override;
  void onUpdate() override;
  void run(SelectionCommandPtr command);

  std::shared_ptr<SelectionNode> currentNode;
  SelectionCommandPtr current;
};

}  // namespace framework::match
