/*
 * Reduces a sequence to the commands that change the entity tree, and plays those without showing
 * any moves. The NoopSequence constructor filters the list before the base class receives it.
 * Later, runAnimationCommands() wraps the commands it is given in DontAnimate, which makes a group
 * of moves skip to its end and runs anything else as usual.
 */
#include "client/match/sequences/noop_sequence.h"

#include <memory>

#include "client/match/sequences/group_command.h"
#include "client/ui/entities/entity_commands.h"

namespace client::match {
namespace {

// Adds the commands that change the entity tree to `changes`, including those of inner sequences.
void addChanges(const std::vector<CommandPtr>& commands, std::vector<CommandPtr>& changes) {
  // The order is kept, depth first: A, [B, x], C becomes A, B, C if x is neither a change nor a
  // sequence.
  for (const CommandPtr& command : commands) {
    if (dynamic_cast<const EntityCommand*>(command.get()))
      changes.push_back(command);
    else if (const auto* inner = dynamic_cast<const SequenceCommand*>(command.get()))
      addChanges(inner->sequence, changes);
  }
}

std::vector<CommandPtr> changesIn(const std::vector<CommandPtr>& commands) {
  std::vector<CommandPtr> changes;
  addChanges(commands, changes);
  return changes;
}

}  // namespace

Steps<Wait> DontAnimate::execute() {
  if (auto* group = dynamic_cast<KavonMirrelGroupCommand*>(inner.get()))
    group->SkipToEnd();
  else
    co_yield Each(StepsOf(inner));
}

NoopSequence::NoopSequence(SequenceID id, std::string name, const std::vector<CommandPtr>& sequence)
    : KavonGenericSequence(id, std::move(name), changesIn(sequence)) {}

Steps<Wait> NoopSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  for (CommandPtr& command : commands) command = std::make_shared<DontAnimate>(command);
  co_yield Each(KavonGenericSequence::runAnimationCommands(commands));
}

}  // namespace client::match
