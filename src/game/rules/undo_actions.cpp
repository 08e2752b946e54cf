/*
 * Keeps a table from undo IDs to handler functions and turns the handler's steps into actions for
 * an undo node. Handlers must be added before a node with their ID is undone, since an unknown ID
 * yields no steps.
 */
#include "game/rules/undo_actions.h"

#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "foundation/util/ordered_map.h"
#include "game/match/kavon_match.h"

namespace game::KavonUndoActions {
namespace {

// Created on first use, so that Add() never meets a table that isn't constructed yet.
OrderedMap<ActionUndoID, Handler>& handlers() {
  static OrderedMap<ActionUndoID, Handler> handlers;
  return handlers;
}

}  // namespace

void Add(const ActionUndoID& id, Handler handler) { handlers()[id] = handler; }

Steps<ActionPtr> GetActionForID(ActionUndoID id, UndoNode* node) {
  const Handler* handler = handlers().Find(id);
  if (!handler) co_return;
  co_yield Each((*handler)(node));
}

Steps<ActionPtr> UndoChildNodes(UndoNode* node) {
  // Loops over a copy, because undoing a child may change the node's list of children.
  for (Entity* child : std::vector(node->Children())) {
    auto* childNode = dynamic_cast<UndoNode*>(child);
    if (!childNode) continue;
    co_yield Each(childNode->ActionNodeUndoActs());
  }
}

ActionPtr CreateReturnToPassedSelectionNode(KavonPlayerEntity& player) {
  const auto steps = [&player]() -> Steps<ActionPtr> {
    const auto [undo, add] = player.match.CreateNewUndoEntry(player);
    co_yield add;
    co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::ReturnToPassedSelection);
  };
  return AsAction(steps, player.match);
}

}  // namespace game::KavonUndoActions
