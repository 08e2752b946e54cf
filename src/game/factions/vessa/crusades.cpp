/*
 * Spends acolytes on a battle, either at once or after a move. The plain battle pays first and
 * leaves no undo notes. The other crusade moves first, pays only if the move succeeded, and keeps
 * its notes on the undo step of that move. It then saves the match with the destination in
 * ChosenEntity, from which arriveIn() offers the battle, directly or through Resume().
 */
#include "game/factions/vessa/crusades.h"

#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/battle/participants.h"
#include "game/board/kavon_board.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/rules/move_pieces.h"

namespace game {
namespace {

KavonGameLog lineOfCrusade(int acolytes) { return KavonGameLog("log.cult.crusade").WithAmt(acolytes); }

ActionPtr reportCrusade(VessaCultPlayer& cult) {
  return GeneralAchievementEvent(cult.accountID, {"crusaded"}, cult.match);
}

Steps<ActionPtr> crusadeAgainst(Entity* defender, KavonMatch* match) {
  co_yield FireEvent("PostBattleLocationSelected", *match);
  // The acolytes are the price of this battle, so the battle itself charges nothing.
  co_yield Targeting(Make<Battle>(*match, /*payBattleCost=*/false, /*reportLog=*/true), *defender);
}

}  // namespace

// ---- Battle

Pieces CultCrusadeBattleAbility::targetsIn(KavonBoardNode& clearing) const {
  VessaCultPlayer& player = cult();
  return player.BattleWarriorCount(clearing, Factions::Invalid) > 0 ? player.GetBattleTargetsInClearing(clearing)
                                                                    : Pieces();
}

// A clearing where the cult has only mercenaries is no reason to offer the battle.
bool CultCrusadeBattleAbility::isPossibleIn(KavonBoardNode& clearing) const {
  // This only decides whether the battle is offered. If the cult has its own warriors beside an
  // enemy in one clearing and only mercenaries beside an enemy in another, the first makes the
  // battle possible, and then targetsIn() lists defenders from both.
  return cult().WarriorCount(clearing) > 0 && Conspiracy::isPossibleIn(clearing);
}

// Fights the battle last, so that nothing else is left to do if the match is resumed during the battle.
Steps<ActionPtr> CultCrusadeBattleAbility::conspire(Entity* defender) {
  co_yield Each(payAcolytes(nullptr));
  // The price depends on the outcast and not on the acolytes that are left, so it is still the
  // same number after paying.
  co_yield AddGameLog(lineOfCrusade(RequiredAcolytes()), match);
  co_yield Each(countConspiracy(nullptr));
  co_yield reportCrusade(cult());
  co_yield Each(crusadeAgainst(defender, &match));
}

std::shared_ptr<AIChoice> CultCrusadeBattleAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = context.player.aiProfile->EvaluateBattle(*this, context);
  // A rank of -1 is below the 0 that bestTarget() gives when nothing is worthwhile. With a least
  // rank of 5, a battle ranked 4 becomes -1, and one ranked 5 is kept.
  if (choice->rank < judgementOf(context).LeastRankOfBattle()) choice->rank = -1;
  return choice;
}

// ---- Move, then battle

Pieces CultCrusadeMoveAndBattleAbility::targetsIn(KavonBoardNode& clearing) const {
  Pieces warriors = clearing.Children();
  std::erase_if(warriors, [this](const Entity* piece) {
    return PieceType(*piece) != PieceTypes::Warrior || Faction(*piece) != cult().faction;
  });
  return warriors.empty() || cult().GetNodesToMoveTo(clearing, 0).empty() ? Pieces() : warriors;
}

Steps<ActionPtr> CultCrusadeMoveAndBattleAbility::conspire(Entity* warrior) {
  VessaCultPlayer& player = cult();
  // The chosen warrior only tells which clearing to leave; it isn't passed on itself.
  const auto move = Make<MovePieces>(*warrior->Parent(), match);
  move->returnLogInfo = true;
  co_yield move;
  // Nothing has been paid or counted yet, so a move that fails or is abandoned costs no acolytes.
  if (!move->succeeded) co_return;

  co_yield move->NoteStep(this);
  co_yield Each(countConspiracy(move->step));
  co_yield AddGameLog(lineOfCrusade(RequiredAcolytes()), match, move->step);
  co_yield Each(payAcolytes(move->step));
  co_yield move->Report();

  KavonBoardNode* destination = move->successfulMoveInfo.GetDestination(match);
  // Must be set before the match is saved, because Resume() finds the destination only through
  // this attribute.
  co_yield ChangeAttribute(player, KavonAttributes::ChosenEntity, destination->entityID);
  player.SaveGame({.clearDisplayActions = true});
  co_yield Each(arriveIn(destination));
}

Steps<ActionPtr> CultCrusadeMoveAndBattleAbility::arriveIn(Entity* destination) {
  VessaCultPlayer& player = cult();
  co_yield Each(player.CheckOutrage(/*isResume=*/false));

  const auto choice = Make<PickDefender>(match);
  // Without a defender, or once the match is won, nobody is asked. `choice` then stays without a
  // defender, and the steps below still clear the destination.
  if (Pieces defenders = player.GetBattleTargetsInClearing(*destination); !defenders.empty() && !match.WinnerExists()) {
    match.playmat->undo->AddUndoToSelection(defenders, &player);
    const auto pick = Make<SelectedFrom>(defenders, match);
    pick->Ask(player, VessaPrompts::Crusade);
    // The battle is optional: the player may press Skip instead of picking a defender.
    pick->forced = false;
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
    co_yield Targeting(choice, pick);
  }
  // Clears the recorded destination, whatever the player answered. Otherwise this battle would be offered again when a
  // later crusade is resumed.
  co_yield ChangeAttribute(player, KavonAttributes::ChosenEntity, EntityID::Empty);
  if (!choice->defender) co_return;
  // Reported only when a battle follows, whereas the conspiracy was already counted with the move.
  co_yield reportCrusade(player);
  co_yield Each(crusadeAgainst(choice->defender, &match));
}

Steps<ActionPtr> CultCrusadeMoveAndBattleAbility::Resume() {
  Entity* destination = Noted(cult(), KavonAttributes::ChosenEntity);
  // The destination is cleared before the battle starts, so a match resumed during the battle
  // finds none here and isn't offered a second one.
  return destination ? arriveIn(destination) : Steps<ActionPtr>();
}

Steps<ActionPtr> CultCrusadeMoveAndBattleAbility::Undo(UndoNode* node, Context) {
  co_yield Each(TakeBackMove(node));
  co_yield Each(refund(node));
}

std::shared_ptr<AIChoice> CultCrusadeMoveAndBattleAbility::Evaluate(const KavonAIChoiceContext& context) {
  // Targets() lists the cult's warriors clearing by clearing, so bestTarget() in effect ranks one
  // warrior for each clearing.
  return bestTarget(context, &IVessaJudgement::RankOfCrusadingWith);
}

}  // namespace game
