#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/decimal.h"
#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/march_judgement.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/pieces.h"
#include "game/match/prompts.h"
#include "game/rules/move_pieces.h"
#include "game/rules/run_abilities.h"
#include "runtime/log.h"

namespace game {
namespace {

// Returns a move that doesn't log itself. Report() logs it later, when the undo node exists.
std::shared_ptr<MovePieces> moveFrom(Entity& source, KavonMatch& match) {
  auto move = Make<MovePieces>(source, match);
  move->returnLogInfo = true;
  return move;
}

// Adds the second move to the undo node of the first, so that both are undone together. If the first move can't be
// undone, the second gets a node of its own, marked with MidMarch.
Steps<ActionPtr> recordSecondMove(MarchAbility* march, std::shared_ptr<MovePieces> move, UndoNode* firstMove) {
  move->step = firstMove;
  co_yield move->NoteStep(march);
  if (move->step && !firstMove) co_yield move->step->ChangeAttribute(KavonAttributes::MidMarch, true);
  co_yield move->Report();
}

// Returns how much a computer player wants to march from the clearing. If the player has a plan that isn't carried out
// yet, only the plan counts. Otherwise the value of the best move from the clearing counts.
int rankOfOrigin(KavonBoardNode& origin, IOstrelMarchJudgement& judgement) {
  constexpr float rankPerValue = 0.15f;
  const auto plan = judgement.CurrentMarchPlan();
  if (plan && !plan->ordersMet) return plan->origin == &origin ? plan->rank : -1;
  // Warriors stay where the plan has sent them.
  if (plan && plan->destination == &origin) return 0;
  return RoundToInt(judgement.ValueOfBestMove(origin) * rankPerValue);
}

}  // namespace

CostPtr MarchAbility::Cost(const Context&) { return BoolCost(!ostrel().GetNodeToMoveFromWarriors().empty(), match); }

TargetInformations MarchAbility::Targets(Context&) {
  return BuildEntityListTI(ostrel().GetNodeToMoveFromWarriors(), Prompts::Origin);
}

Steps<ActionPtr> MarchAbility::Action(Context context) {
  OstrelBryxPlayer& player = ostrel();
  const Entity* warrior = GetAbilityEntityTarget(context);
  if (!warrior) co_return;
  co_yield SetChosenAbility();
  const auto move = moveFrom(*warrior->Parent(), match);
  co_yield move;
  if (!move->succeeded) {
    co_yield ClearChosenAbility();
    co_return;
  }

  co_yield move->NoteStep(this);
  if (move->step) co_yield move->step->ChangeAttribute(KavonAttributes::RemainingActions, player.RemainingActions());
  co_yield move->Report();

  co_yield ChangeAttribute(player, KavonAttributes::MidMarch, true);
  co_yield player.SpendAction();
  player.SaveGame({.clearDisplayActions = true});
  co_yield FireEvent("PostMarchOne", match);
  co_yield ChangeAttribute(player, KavonAttributes::HaveMarched, true);
  co_yield Each(player.CheckOutrage(false));
  co_yield Each(offerSecondMove(move->step));
}

Steps<ActionPtr> MarchAbility::Resume() {
  OstrelBryxPlayer& player = ostrel();
  if (!player.GetAttributeValue(KavonAttributes::MidMarch, false)) co_return;
  // Action() saves the match just before this event, so a resumed match must fire it.
  co_yield FireEvent("PostMarchOne", match);
  co_yield ChangeAttribute(player, KavonAttributes::HaveMarched, true);
  co_yield Each(player.CheckOutrage(false));
  UndoNode* latest = GetLatestUndoNode(match);
  const bool isFirstMove = latest && latest->GetAttributeValue(TCAttributes::UndoAbility) == entityID;
  co_yield Each(offerSecondMove(isFirstMove ? latest : nullptr));
}

// Asks for the second move until the player has moved, skipped or undone a step. If the player cancels the move, it
// asks again. Doesn't ask if somebody has won with the first move.
Steps<ActionPtr> MarchAbility::offerSecondMove(UndoNode* firstMove) {
  OstrelBryxPlayer& player = ostrel();
  UndoAbility& undo = *match.playmat->undo;
  std::vector<Entity*> choices = player.GetNodeToMoveFromWarriors();
  for (bool isOpen = !choices.empty() && !match.WinnerExists(); isOpen;) {
    undo.AddUndoToSelection(choices, &player);
    auto pick = Make<SelectedFrom>(choices, match);
    pick->Ask(player, Prompts::Origin);
    pick->forced = false;
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
    co_yield pick;
    if (!pick->succeeded) break;
    if (pick->targets.front() == &undo) {
      co_yield RunUndoAbility(undo, Context(player));
      break;
    }
    const auto move = moveFrom(*pick->targets.front(), match);
    co_yield move;
    isOpen = !move->succeeded;
    if (move->succeeded) {
      co_yield Each(recordSecondMove(this, move, firstMove));
    }
  }
  co_yield FireEvent("PostMarchAction", match);
  co_yield ClearChosenAbility();
  co_yield ChangeAttribute(player, KavonAttributes::MidMarch, false);
}

Steps<ActionPtr> MarchAbility::Undo(UndoNode* node, Context) {
  OstrelBryxPlayer& player = ostrel();
  co_yield Each(TakeBackMove(node));
  const bool isSecondMoveOnly = node->GetAttributeValue(KavonAttributes::MidMarch, false);
  if (!isSecondMoveOnly) co_return;

  co_yield SetChosenAbility();
  co_yield ChangeAttribute(player, KavonAttributes::MidMarch, true);
  player.SaveGame({.clearDisplayActions = true});
  co_yield Each(offerSecondMove(nullptr));
}

std::shared_ptr<AIChoice> MarchAbility::Evaluate(const KavonAIChoiceContext& context) {
  auto* judgement = dynamic_cast<IOstrelMarchJudgement*>(context.player.aiProfile.get());
  if (!judgement) return KavonAbilityDefinition::Evaluate(context);

  auto choice = Make<AIChoiceSelectionWithTargets>(this, context, -1);
  std::vector<Entity*> warriors = AsEntities(choice->GetTargetInfo()->validTargets, match);
  foundation::Shuffle(warriors);
  // Only one warrior of each clearing is judged, because rankOfOrigin() depends only on the clearing.
  for (const Entity* warrior : DistinctBy(warriors, &Entity::Parent)) {
    if (auto* origin = dynamic_cast<KavonBoardNode*>(warrior->Parent())) {
      choice->UpdateChoice(rankOfOrigin(*origin, *judgement), warrior->entityID);
    } else {
      LogError("AI Evaluating MarchAbility with bad target! {} {}", warrior->ToString(), warrior->Parent()->ToString());
    }
  }
  return choice;
}

}  // namespace game
