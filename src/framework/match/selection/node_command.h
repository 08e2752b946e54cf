#pragma once

#include <memory>

#include "client/core/data/flavored_class_factory.h"
#include "client/match/nodes/selection_node.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "runtime/component.h"

namespace framework::match {

// What accompanies one step of a question while that is open. It enters only once the command of the step before has
// left, so nothing of the two is ever on the screen together.
class SelectionCommand : public Command {
 public:
  // `fromCancel`: the player went back, or another question has come.
  SelectionCommand(std::shared_ptr<SelectionCommand> previous, bool fromCancel);

  // The step is done, and idle() is to end.
  bool Finished() const { return finished || cancelled; }
  // It has entered.
  bool InIdle() const { return inIdle; }

 protected:
  // The current step, which may be another one by now, or none.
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

// Holds the place while nothing accompanies the step, or none is open.
class NullSelectionCommand final : public SelectionCommand {
 public:
  using SelectionCommand::SelectionCommand;
};

// Which command accompanies which kinds of steps.
FlavoredClassFactory<SelectionCommand, SelectionCommandPtr, bool>& SelectionNodeCommands();

// The service that runs them. A step that comes and goes while another command enters is passed over.
class FlavoredSelectionNodeCommandFactory final : public Component {
 public:
  bool logging = false;

  // False once everything that belonged to a question has left.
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
