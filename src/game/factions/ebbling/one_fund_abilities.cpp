/*
 * Implements four abilities that each cost one fund: a move, a battle, a card and a recruit.
 * Cost() decides whether the ability can be used, and Action() pays first and stops without
 * further effect if the payment doesn't succeed. The move and the battle hand their target and
 * funds to begin() once these are paid, and finish with end(). Undoing a move or a recruit puts
 * the pieces back first and then refunds the fund.
 */
#include "game/factions/ebbling/one_fund_abilities.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_picker.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/ebbling/trade_posts.h"
#include "game/match/presentation_names.h"
#include "game/match/prompts.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"

namespace game {

// ---- Move

CostPtr EbblingMoveAbility::Cost(const Context&) {
  return BoolCost(trader().HasSpareFunds() && !trader().GetNodeToMoveFromWarriors().empty(), match);
}

TargetInformations EbblingMoveAbility::Targets(Context&) {
  return BuildEntityListTI(trader().GetNodeToMoveFromWarriors(), Prompts::Origin);
}

Steps<ActionPtr> EbblingMoveAbility::Action(Context context) {
  const Entity* warrior = GetAbilityEntityTarget(context);
  if (!warrior) co_return;
  const auto commit = Make<CommitFunds>(trader(), 1);
  co_yield commit;
  if (!commit->succeeded) co_return;
  co_yield Each(begin(warrior, commit->fundsUsed));
  // The warrior and the fund are noted on the player before this save. Resume() takes no arguments
  // and reads the notes instead, so the move can start again from the saved game without a second
  // payment.
  trader().SaveGame({});
  co_yield Each(Resume());
}

Steps<ActionPtr> EbblingMoveAbility::Resume() {
  const auto move = Make<MovePieces>(ClearingOf(*Noted(trader(), KavonAttributes::ChosenEntity)), match);
  move->returnLogInfo = true;  // record() logs the move in the faction's own words
  co_yield move;
  // If no move was made, the fund noted on the player goes from the committed box back to the
  // funds. The refund depends on these notes, so it runs before end().
  co_yield Each(move->succeeded ? record(move) : RefundCommitted(&trader()));
  co_yield Each(end());
}

Steps<ActionPtr> EbblingMoveAbility::record(std::shared_ptr<MovePieces> move) {
  EbblingCompanyPlayer& player = trader();
  const MoveInfo& info = move->successfulMoveInfo;
  KavonGameLog line("log.ebbling.move");
  const KavonBoardNode& destination = *info.GetDestination(match);
  line.WithFaction(player).WithSuit(destination).WithAmt(info.numberToMove).WithZoom(destination);
  countUse();

  co_yield move->NoteStep(this);
  // The move may have no undo step. If it has one, the paid funds are copied to it, because Undo()
  // refunds what is noted on the node, not on the player.
  if (move->step) {
    co_yield move->step->ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, player.PendingPaidFunds());
  }
  co_yield AddGameLog(line, match, move->step);
}

Steps<ActionPtr> EbblingMoveAbility::Undo(UndoNode* node, Context) {
  co_yield Each(TakeBackMove(node));
  co_yield Each(RefundCommitted(node));
}

std::shared_ptr<AIChoice> EbblingMoveAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestMove(*this, context);
}

// ---- Battle

CostPtr EbblingBattleAbility::Cost(const Context&) { return BoolCost(!trader().GetTargetsToBattle().empty(), match); }

TargetInformations EbblingBattleAbility::Targets(Context&) {
  return BuildEntityListTI(trader().GetTargetsToBattle(), "kavon.varne.abilities.OstrelBryxAbilities.BattleAbility");
}

// The player pays a fund before the battle begins. If the player cancels the payment, there is no battle.
Steps<ActionPtr> EbblingBattleAbility::Action(Context context) {
  Entity* piece = GetAbilityEntityTarget(context);
  if (!piece) co_return;
  const auto commit = Make<CommitFunds>(trader(), 1);
  co_yield commit;
  if (!commit->succeeded) co_return;
  co_yield Each(begin(piece, commit->fundsUsed));

  // The clearing is looked up and the log line written before the battle, because the battle may
  // remove the piece from the board.
  const KavonBoardNode& clearing = ClearingOf(*piece);
  KavonGameLog line("log.ebbling.battle");
  line.WithFaction(trader()).WithFaction2(*piece->owningPlayer).WithSuit(clearing).WithZoom(clearing);
  co_yield AddGameLog(line, match);
  countUse();
  countUse(EnumUtil::ToString(PieceType(*piece)));

  co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/false), *piece);
  co_yield Each(end());
}

// Starts no second battle and takes no second fund. It only closes what Action() began.
Steps<ActionPtr> EbblingBattleAbility::Resume() { return end(); }

std::shared_ptr<AIChoice> EbblingBattleAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestBattle(*this, context);
}

// ---- Draw

CostPtr EbblingDrawAbility::Cost(const Context&) { return BoolCost(trader().HasSpareFunds(), match); }

Steps<ActionPtr> EbblingDrawAbility::Action(Context) {
  const auto commit = Make<CommitFunds>(trader(), 1);
  co_yield commit;
  if (!commit->succeeded) co_return;
  // The undo history is dropped only after the payment has succeeded, so a cancelled payment
  // leaves the earlier steps undoable. It is dropped before the draw, because a card that has been
  // seen can't be made unknown again.
  co_yield ClearUndoStack(match);
  co_yield Make<Draw>(trader());
  countUse();
  co_yield AddGameLog(KavonGameLog("log.ebbling.draw").WithFaction(trader()).WithAmt(1), match);
}

std::shared_ptr<AIChoice> EbblingDrawAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestDraw(*this, context);
}

// ---- Recruit

CostPtr EbblingRecruitAbility::Cost(const Context&) {
  const EbblingCompanyPlayer& player = trader();
  const bool isSupplyEmpty = player.warriorArea->Children().empty();
  // With an empty supply, only a fund of the player's own faction will do. If the funds are two
  // warriors of other factions, the ability can't be used: spending one would fill another
  // faction's supply and leave no warrior to place.
  return BoolCost(isSupplyEmpty ? !FundsOf(player.faction, player.funds->Children()).empty() : player.HasSpareFunds(),
                  match);
}

TargetInformations EbblingRecruitAbility::Targets(Context&) {
  return BuildEntityListTI(trader().RiverClearings(),
                           "kavon.varne.abilities.EbblingCompanyAbilities.EbblingRecruitAbility");
}

Steps<ActionPtr> EbblingRecruitAbility::Action(Context context) {
  auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context);
  if (!clearing) co_return;
  EbblingCompanyPlayer& player = trader();
  const auto spend = Make<SpendFunds>(player, 1);
  // A spent fund returns to the supply of its faction, so paying with an own warrior provides the
  // one that is placed below. If the player could choose another faction's fund here, the supply
  // would stay empty and front() would have nothing to return.
  if (player.warriorArea->Children().empty()) {
    spend->specificFunds = FirstOf(FundsOf(player.faction, player.funds->Children()), 1);
  }
  co_yield spend;
  if (!spend->succeeded) co_return;

  Entity* post = TradePostIn(*clearing);
  const SequenceHelper sequence("Recruit", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(*clearing);
  co_yield PlayFXAt("Recruit", post ? *post : *clearing);
  co_yield Make<Move>(*player.warriorArea->Children().front(), *clearing, match);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  // The new warrior may change who rules the clearing, so this is settled before PostRecruit
  // fires.
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
  co_yield FireEvent("PostRecruit", match);
  co_yield sequence.Stop();

  // The entry keeps the clearing and the spent fund, which are the two things that Undo() reads
  // back.
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing->entityID);
  co_yield undo.ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, IDsOf(spend->fundsUsed));
  countUse();
  co_yield AddGameLog(KavonGameLog("log.ebbling.recruit").WithFaction(player).WithSuit(*clearing).WithZoom(*clearing),
                      match, &undo);
}

Steps<ActionPtr> EbblingRecruitAbility::Undo(UndoNode* node, Context) {
  // The recall must come before the refund. If the supply was empty, the spent warrior is the one
  // that was placed, and the refund needs a warrior of that faction in the supply to move back to
  // the funds.
  co_yield RecallWarriors(trader(), *Noted(*node, KavonAttributes::ChosenEntity));
  co_yield Each(RefundSpent(node));
}

std::shared_ptr<AIChoice> EbblingRecruitAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestRecruit(*this, context);
}

}  // namespace game
