#include "game/factions/wendrik/pawn_moves.h"

#include "engine/actions/events.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/rules/ability_triggers.h"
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
    co_yield Each(NotePawnMove(move, &player, this));
    UndoNode* undo = GetLatestUndoNode(match);
    if (undo) co_yield undo->ChangeAttribute(KavonAttributes::Cost, boots);
    for (const KavonGameLog& line : move->returnedGameLogs) co_yield AddGameLog(line, match, undo);
    for (int paid = 0; paid < boots; ++paid) co_yield Make<ExhaustItem>(ItemTypes::Boot, match);
    co_yield FireEvent("PostPaidMove", match);
  }
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> WendrikMoveAbility::Undo(UndoNode* node, Context) {
  co_yield Each(TakeBackMove(node));
  for (int boots = node->GetAttributeValue(KavonAttributes::Cost, 0); boots > 0; --boots) {
    co_yield Each(RefundItem(&wanderer(), ItemTypes::Boot));
  }
}

Steps<ActionPtr> NotePawnMove(std::shared_ptr<MovePieces> move, WendrikPlayer* player,
                              const AbilityDefinition* ability) {
  if (!move->WasUndoableMove() || !AbilityTriggerUtils::RemoveAbilityCanUndo(*player)) {
    co_yield ClearUndoStack(player->match);
    co_return;
  }
  const auto [undo, add] = player->match.CreateNewUndoEntry(*player, ability);
  co_yield add;
  co_yield move->AddMoveInfoToUndoNode(undo);
}

}  // namespace game
