/*
 * Lets a wanderer move its pawn and pay in boots. Cost() checks that a boot and a destination
 * exist, Action() moves first and pays only after success, and Undo() reverses both, using the
 * number of boots that Action() noted on the move's step.
 */
#include "game/factions/wendrik/pawn_moves.h"

#include "engine/actions/events.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/rules/move_pieces.h"

namespace game {

CostPtr WendrikMoveAbility::Cost(const Context&) {
  auto* here = dynamic_cast<KavonBoardNode*>(&place());
  return ItemExistsToExhaust(ItemTypes::Boot, match)
      ->Then(BoolCost(here && !wanderer().GetNodesToMoveTo(*here, 0).empty(), match));
}

Steps<ActionPtr> WendrikMoveAbility::Action(Context) {
  WendrikPlayer& player = wanderer();
  co_yield SetChosenAbility();
  const auto move = Make<MovePieces>(place(), match);
  move->returnLogInfo = true;
  co_yield move;
  if (move->succeeded) {
    const int boots = player.IsHostileClearing(place()) ? 2 : 1;
    co_yield move->NoteStep(this);
    // Undo() can't work out the price afterwards, so it is stored with the step. If it is missing,
    // Undo() refunds 0 boots.
    if (move->step) co_yield move->step->ChangeAttribute(KavonAttributes::Cost, boots);
    co_yield move->Report();
    for (int paid = 0; paid < boots; ++paid) co_yield Each(SpendItem(&player, ItemTypes::Boot, move->step));
    co_yield FireEvent("PostPaidMove", match);
  }
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> WendrikMoveAbility::Undo(UndoNode* node, Context) {
  co_yield Each(TakeBackMove(node));
  co_yield Each(RefundItems(&wanderer(), ItemTypes::Boot, node, node->GetAttributeValue(KavonAttributes::Cost, 0)));
}

}  // namespace game
