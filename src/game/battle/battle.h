#pragma once

#include <memory>

#include "game/battle/battle_phases.h"
#include "game/match/kavon_action.h"

namespace game {

class KavonBoardNode;
class PerformBattle;

// One battle, in which the current player attacks the owner of a piece, in the clearing where that piece is. The piece
// is the target of the context:
//
//   co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/true, /*reportLog=*/true), piece);
//
// The state of a battle is in a record on the playmat (CombatInfo), which is saved at every step. If the record
// contains a battle in progress, this action ignores its target and continues that battle, with the attacker, defender
// and instigator that the record names.
//
// Set `payBattleCost` if the attacker still has to pay for the battle. In that case, this action pays the attacker's
// BattleCosts() once the participants are known. Don't set it if the battle is free, or if the caller has already paid.
class Battle : public KavonAction {
 public:
  Battle(KavonMatch& match, bool payBattleCost, bool reportLog)
      : KavonAction(match), payBattleCost(payBattleCost), reportLog(reportLog) {}

  // Set these two if one player (the instigator) forces another player to attack. Otherwise, the current player
  // attacks.
  KavonPlayerEntity* attackerOverride = nullptr;
  KavonPlayerEntity* combatInstigator = nullptr;
  // Set this to resume a battle of which only the aftermath is left. Then no target is needed.
  bool isFought = false;

 private:
  Steps<ActionPtr> execute() override;
  std::shared_ptr<PerformBattle> resolution() const;
  Steps<ActionPtr> declare(Entity* piece);
  Steps<ActionPtr> open();
  void noteCombatants() const;
  Steps<ActionPtr> showStart(bool setPhase);
  Steps<ActionPtr> conductMarksman();
  Steps<ActionPtr> enlistWarden();
  Steps<ActionPtr> fight(std::shared_ptr<PerformBattle> damage);
  Steps<ActionPtr> roll();
  Steps<ActionPtr> offerInterrupts();
  Steps<ActionPtr> aftermath(ActionPtr warTax);
  bool canRollDice() const;
  bool at(int serverPhase) const { return CurrentBattlePhase(match) == serverPhase; }

  bool payBattleCost;
  bool reportLog;
  KavonPlayerEntity* attacker = nullptr;
  KavonPlayerEntity* defender = nullptr;
  KavonBoardNode* clearing = nullptr;
};

}  // namespace game
