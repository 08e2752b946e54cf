#include "game/rules/undo_actions.h"

#include "foundation/util/ordered_map.h"

namespace game::KavonUndoActions {
namespace {

OrderedMap<ActionUndoID, Handler>& handlers() {
  static OrderedMap<ActionUndoID, Handler> handlers;
  return handlers;
}

}  // namespace

void Add(const ActionUndoID& id, Handler handler) { handlers()[id] = handler; }

Steps<ActionPtr> GetActionForID(ActionUndoID id, UndoNode* node) {
  const Handler* handler = handlers().Find(id);
  if (!handler) co_return;
  for (const ActionPtr& step : (*handler)(node)) co_yield step;
}

}  // namespace game::KavonUndoActions
