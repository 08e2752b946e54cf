/*
 * Supplies what actions share by default: undoing as an action, inheriting a context, and a name
 * for logs.
 */
#include "engine/actions/action.h"

#include "engine/actions/decorators.h"
#include "runtime/type_name.h"

namespace engine {

ActionPtr Action::Undo(Context context) {
  // The captured shared pointer keeps this action alive until its undoing has run.
  return AsAction([self = shared_from_this(), context = std::move(context)] { return self->undo(context); }, match);
}

void Action::InheritContext(const Action& parent) {
  if (!context) context = parent.context;
}

std::string Action::ToString() const { return TypeName(typeid(*this)); }

Steps<ActionPtr> Action::undo(Context) { co_return; }

}  // namespace engine
