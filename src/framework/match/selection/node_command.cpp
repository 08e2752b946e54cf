/*
 * Runs one command for each step of a question and hands over between them. On each update the
 * factory compares the current step with the last one; if it differs and the running command is
 * idle, it creates the next command, which receives the old one. The constructor marks the old
 * command as over, and execute() plays the old exit before the new entrance.
 */
#include "framework/match/selection/node_command.h"

#include <utility>

#include "client/match/nodes/selection.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::match {

SelectionCommand::SelectionCommand(SelectionCommandPtr before, bool fromCancel) : previous(std::move(before)) {
  if (previous) (fromCancel ? previous->cancelled : previous->finished) = true;
  questionEnds = Selection::Get().SelectionEnded.Listen([this](RootSelection&) { cancelled = true; });
}

SelectionNode* SelectionCommand::Node() { return Selection::Get().CurrentChoice(); }

Steps<Wait> SelectionCommand::execute() {
  // Clears `previous`, so that the commands of earlier steps don't stay in memory.
  if (const SelectionCommandPtr before = std::exchange(previous, nullptr)) {
    // The flag is also set when the question has ended, so the last step then leaves by
    // exitFromCancel() although the factory passed false. It is read once, so that exit and
    // entrance agree even if it changes meanwhile.
    const bool wentBack = before->cancelled;
    // Set before the exit begins, so that the old command doesn't start idle() if it is still
    // waiting for its next frame.
    before->exited = true;
    co_yield Each(wentBack ? before->exitFromCancel() : before->exitFromAdvance());
    co_yield Each(wentBack ? enterFromCancel() : enterFromAdvance());
  } else {
    co_yield Each(enterFromAdvance());
  }
  // From here on the factory may replace this command. If that happens during the frame of
  // waiting, `exited` is set and idle() is skipped.
  inIdle = true;
  co_yield NextFrame{};
  if (!exited) co_yield Each(idle());
}

FlavoredClassFactory<SelectionCommand, SelectionCommandPtr, bool>& SelectionNodeCommands() {
  static FlavoredClassFactory<SelectionCommand, SelectionCommandPtr, bool> commands;
  return commands;
}

bool FlavoredSelectionNodeCommandFactory::InSelection() const {
  return !current || !current->InIdle() || !dynamic_cast<const NullSelectionCommand*>(current.get());
}

void FlavoredSelectionNodeCommandFactory::onStart() { run(std::make_shared<NullSelectionCommand>(nullptr, false)); }

void FlavoredSelectionNodeCommandFactory::onUpdate() {
  SelectionNode* const node = Selection::Get().CurrentChoice();
  // currentNode stays as it is while the command is still entering, so the comparison is repeated
  // on the next update.
  if (node == currentNode.get() || !current->InIdle()) return;

  SelectionCommandPtr next;
  // Going from step A to its child B gives false. Going back from B to A gives true, because B
  // isn't the parent of A.
  const bool fromCancel = node && currentNode && node->Parent() != currentNode.get();
  if (node) next = SelectionNodeCommands().Create({node->Kind()}, current, fromCancel);
  if (!next) next = std::make_shared<NullSelectionCommand>(current, false);
  if (logging)
    LogInfo("SelectionNodeCommandFactory: switching from {} to {} because {}", current->ToString(), next->ToString(),
            node ? node->Kind() : "[null]");
  // Sharing the node keeps it alive, so a new node can't get the same address and pass for the old
  // one.
  currentNode = node ? node->Share() : nullptr;
  run(std::move(next));
}

// Starts the command on this component, so the command can't outlive the component.
void FlavoredSelectionNodeCommandFactory::run(SelectionCommandPtr command) {
  current = std::move(command);
  Start(current);
}

DESCRIBE_RECORD(FlavoredSelectionNodeCommandFactory, void, MEMBER(logging, "logging"))

}  // namespace framework::match
