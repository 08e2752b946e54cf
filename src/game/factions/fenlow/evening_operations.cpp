/*
 * Turns the operations of officers into steps on the board: placing sympathy, moving and
 * recruiting. Each action spends one of RemainingActions and notes on an undo node where it took
 * place, and the matching Undo() reverses the pieces and refunds the operation by hand. Cost()
 * guarantees the pieces that Action() takes from the front of a supply without checking. For
 * computer players, Evaluate() rates the valid targets with the judgement of the player's profile.
 */
#include "game/factions/fenlow/evening_operations.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_response_queue.h"
#include "foundation/logging/debug.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_judgement.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/match/prompts.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

using namespace fenlow;

// How a computer player values its operations. Sympathy is worth more in a clearing where a revolt is still possible. A
// move is worth less by movePenalties[n], where n is the number of its risks, such as abandoning a base.
constexpr int valueOfPossibleRevolt = 10;
// Indexed by the number of risks, from 0 to 2. A further kind of risk needs another entry here, or
// the index would run past the end.
constexpr int movePenalties[] = {0, 10, 15};
// Recruiting can be rated below 0 where many warriors already stand. The low start lets such a
// clearing still rank above no choice at all.
constexpr int lowestRecruitRank = -100;

ActionPtr spendOperation(KavonPlayerEntity& player) {
  return Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, -1);
}
ActionPtr refundOperation(KavonPlayerEntity& player) {
  return Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, 1);
}

// Returns one warrior from each clearing, because warriors in the same clearing are all alike to a computer player.
Pieces oneOfEachClearing(const AIChoiceSelectionWithTargets& choice, const KavonMatch& match) {
  // Rating each warrior would repeat the same calculation for the same clearing. Any one of them
  // can stand for the rest, since the parent decides the result.
  return DistinctBy(AsEntities(choice.GetTargetInfo()->validTargets, match), &Entity::Parent);
}

IFenlowJudgement& judgementOf(const KavonAIChoiceContext& context) {
  // The cast to a reference throws std::bad_cast if the profile doesn't implement
  // IFenlowJudgement, so a computer player of this faction needs a profile that does.
  return dynamic_cast<IFenlowJudgement&>(*context.player.aiProfile);
}

}  // namespace

// ---- Organize

CostPtr OrganizeAbility::Cost(const Context&) {
  // The first condition ensures that there is a token to place, the second that a warrior stands
  // where it may be placed. Action() takes both for granted.
  return HasTokensOfType(TokenTypes::Sympathy, match)
      ->Then(BoolCost(!Player<FenlowAlliancePlayer>().GetWarriorsForOrganizing().empty(), match));
}

TargetInformations OrganizeAbility::Targets(Context&) {
  return BuildEntityListTI(Player<FenlowAlliancePlayer>().GetWarriorsForOrganizing(),
                           "kavon.varne.abilities.FenlowAllianceAbilities.OrganizeAbility");
}

Steps<ActionPtr> OrganizeAbility::Action(Context context) {
  Entity* warrior = GetAbilityEntityTarget(context);
  if (!warrior) co_return;
  auto& player = Player<FenlowAlliancePlayer>();
  // The clearing is looked up before anything moves, because the warrior's parent is the supply
  // afterwards.
  KavonBoardNode& clearing = ClearingOf(*warrior);
  Entity& token = *player.tokensArea->Children().front();
  // The points depend on the next space of the token track. They must be read while the token is
  // still in its area, because moving it makes the following space the next one.
  const int points = PointsToScore(player, player.GetVPForSpreadingSympathy());

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing.entityID);

  const SequenceHelper sequence("Organize", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});
  co_yield Make<Move>(*warrior, *player.warriorArea, match);
  co_yield PlayFXAt(FX::IncreaseWarrior, player);
  co_yield Make<Move>(token, clearing, match);
  co_yield GainVP(player, points, "sympathy", {.reportLog = false, .undoNode = &undo, .boardSource = &token});
  co_yield sequence.Stop();

  // Who rules the clearing is worked out only after the warrior has left and the token has
  // arrived, so that the result reflects both changes.
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield spendOperation(player);
  co_yield FireEvent("PostOrganize", match);
  KavonGameLog line(points == 0 ? "Log.Organize.NoPoints" : "Log.Organize");
  co_yield AddGameLog(line.WithFaction(player).WithSuit(clearing).WithAmt(points).WithZoom(clearing), match, &undo);
}

Steps<ActionPtr> OrganizeAbility::Undo(UndoNode* node, Context) {
  KavonPlayerEntity& player = Player();
  // The noted clearing is enough to find the token again, because candidates for this ability have
  // no sympathy beforehand. The token there is the one that was placed.
  Entity& clearing = *Noted(*node, KavonAttributes::ChosenEntity);
  co_yield refundOperation(player);
  co_yield Make<Move>(*SympathyIn(clearing), *player.tokensArea, match);
  // Move back exactly the warrior that was removed from the clearing, the last one in the supply. It may be exhausted
  // from crafting. With another one in its place, the player could craft again.
  co_yield Make<Move>(*player.warriorArea->Children().back(), clearing, match, 0);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
}

std::shared_ptr<AIChoice> OrganizeAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 0);
  for (const Entity* warrior : oneOfEachClearing(*choice, match)) {
    const KavonBoardNode& clearing = ClearingOf(*warrior);
    // A clearing for which the judgement has no value counts as 0. With a value of 6 and a base of
    // the suit still available, the result is 6 + 10 = 16.
    int value = judgementOf(context).BestEnemyClearingValue(clearing).value_or(0);
    if (InsurgentsOf(*this).HasBaseForSuitAvailable(Suit(clearing))) value += valueOfPossibleRevolt;
    choice->UpdateChoice(value, warrior->entityID);
  }
  return choice;
}

int OrganizeAbility::GetPossibleVPFromAbility(KavonPlayerEntity& player) {
  return dynamic_cast<FenlowAlliancePlayer&>(player).GetVPForSpreadingSympathy();
}

// ---- Move

CostPtr FenlowAllianceMoveAbility::Cost(const Context&) {
  return HasWarriorsInPlay(match)->Then(BoolCost(!Player().GetNodeToMoveFromWarriors().empty(), match));
}

TargetInformations FenlowAllianceMoveAbility::Targets(Context&) {
  return BuildEntityListTI(Player().GetNodeToMoveFromWarriors(), Prompts::Origin);
}

Steps<ActionPtr> FenlowAllianceMoveAbility::Action(Context context) {
  const Entity* warrior = GetAbilityEntityTarget(context);
  if (!warrior) co_return;
  KavonPlayerEntity& player = Player();

  co_yield SetChosenAbility();
  const auto move = Make<MovePieces>(*warrior->Parent(), match);
  // Set before the move runs, since the action itself reports the move below, once it is known to
  // have succeeded.
  move->returnLogInfo = true;
  co_yield move;
  // A cancelled move skips the whole block, so no operation is spent. ClearChosenAbility() stays
  // outside, because the ability was marked as chosen in either case.
  if (move->succeeded) {
    co_yield spendOperation(player);
    co_yield move->NoteStep(this);
    co_yield move->Report();
  }
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> FenlowAllianceMoveAbility::Undo(UndoNode* node, Context) {
  co_yield Each(TakeBackMove(node));
  co_yield refundOperation(InsurgentsOf(*node));
}

// Judges one warrior from each clearing. A warrior that can't go anywhere is never chosen.
std::shared_ptr<AIChoice> FenlowAllianceMoveAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 0);
  KavonPlayerEntity& player = context.player;
  IFenlowJudgement& judgement = judgementOf(context);

  for (const Entity* warrior : oneOfEachClearing(*choice, match)) {
    KavonBoardNode& source = ClearingOf(*warrior);
    const int sourceValue = judgement.ValueOfClearing(source);
    // Compares the number of warriors before the move. With a minimum of 2 and two warriors
    // present, moving even one leaves too few, so equality already counts as abandoning.
    const bool abandonsBase =
        BaseIn(source) && PlayerWarriors(source, player) <= player.aiProfile->FenlowBaseMinDefenders();
    for (const KavonBoardNode* destination : AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(source, 0), match)) {
      const int risks = abandonsBase + judgement.IsProtectedKeep(source, *destination);
      // From a clearing worth 18 to one worth 30, the gain is 12. One risk lowers it to 12 - 10 =
      // 2, and both lower it to 12 - 15 = -3, which is worse than the starting rank of 0.
      const int value = judgement.ValueOfClearing(*destination) - sourceValue - movePenalties[risks];
      Debug::LogAI("Calculating possible Move Amount at {} with value {}", destination->ToString(), value);
      choice->UpdateChoice(value, warrior->entityID);
    }
  }
  return choice;
}

// ---- Recruit

CostPtr FenlowAllianceRecruitAbility::Cost(const Context&) {
  return HasWarriors(match)->Then(BoolCost(Player<FenlowAlliancePlayer>().BasesOnMap() > 0, match));
}

TargetInformations FenlowAllianceRecruitAbility::Targets(Context&) {
  const std::vector<KavonBoardNode*> clearings = ClearingsWith(BuildingTypes::Base, Player());
  const TargetInformations steps =
      BuildEntityListTI(clearings, "kavon.varne.abilities.FenlowAllianceAbilities.FenlowAllianceRecruitAbility");
  // With a single base there is nothing to choose. Action() then finds the clearing by itself.
  steps.front()->selected = clearings.size() > 1;
  steps.front()->overrideKind.reset();
  return steps;
}

Steps<ActionPtr> FenlowAllianceRecruitAbility::Action(Context context) {
  std::vector<KavonBoardNode*> candidates = ClearingsWith(BuildingTypes::Base, Player());
  // A response is read only if there was a choice and an answer is waiting. Otherwise the list
  // stays as it is and its first clearing is used, which is the only one if there is one base.
  if (candidates.size() > 1 && context.GetTarget<TargetResponseQueue>().HasNext()) {
    candidates = GetAbilityEntityTargets<KavonBoardNode>(context);
  }
  if (candidates.empty()) co_return;
  KavonPlayerEntity& player = Player();
  KavonBoardNode& clearing = *candidates.front();
  // Both lookups rely on earlier checks: the candidates are clearings with a base of this player,
  // and Cost() requires a warrior in the supply.
  Entity& base = *BaseIn(clearing);
  Entity& warrior = *player.warriorArea->Children().front();

  co_yield spendOperation(player);
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing.entityID);

  SequenceHelper sequence("Recruit", match);
  ShowRecruitsFrom({&base}, player, sequence);
  co_yield sequence.Start();
  co_yield MoveCameraTo(clearing);
  co_yield PlayFXAt("Recruit", base);
  co_yield Make<Move>(warrior, clearing, match);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield FireEvent("PostRecruit", match);
  co_yield sequence.Stop();

  co_yield AddGameLog(KavonGameLog("Log.Recruit.single").WithFaction(player).WithSuit(clearing).WithZoom(clearing),
                      match, &undo);
  if (player.warriorArea->Children().empty()) co_yield FirstTimeHint(FirstTimeHints::WarriorSupply, player);
}

Steps<ActionPtr> FenlowAllianceRecruitAbility::Undo(UndoNode* node, Context) {
  FenlowAlliancePlayer& player = InsurgentsOf(*node);
  // Only the return of the warrior depends on a noted clearing. The operation is refunded in
  // either case.
  if (const Entity* clearing = Noted(*node, KavonAttributes::ChosenEntity)) co_yield RecallWarriors(player, *clearing);
  co_yield refundOperation(player);
}

std::shared_ptr<AIChoice> FenlowAllianceRecruitAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, lowestRecruitRank);
  for (const KavonBoardNode* clearing : AsEntities<KavonBoardNode>(choice->GetTargetInfo()->validTargets, match)) {
    const int threat = judgementOf(context).ThreatLevel(*clearing, 1);
    // Favors bases that are threatened but thinly defended. A threat of 4 with three own warriors
    // gives 1, while a threat of 2 with none gives 2 and is preferred.
    choice->UpdateChoice(threat - PlayerWarriors(*clearing, context.player), clearing->entityID);
  }
  return choice;
}

}  // namespace game
