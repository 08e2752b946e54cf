/*
 * Runs the stored function inside the command's only step, so its exceptions leave through Step().
 */
#include "foundation/commands/atomic_action.h"

#include "foundation/commands/type_tree.h"

namespace foundation {

std::string AtomicAction::ToString() const { return "AtomicAction: " + GetTypeTree(action.target_type()); }

Steps<Wait> AtomicAction::execute() {
  action();
  co_return;
}

}  // namespace foundation
