#pragma once

#include <memory>

#include "game/battle/battle_phases.h"
#include "game/match/kavon_action.h"

namespace game {

class KavonBoardNode;
class PerformBattle;

// One battle: the current player attacks the owner of a piece, in the clearing where that stands. The piece is the
// target of the context:
//
//   co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/true, /*reportLog=*/true), piece);
//
// All that a battle knows is in its record on the playmat, which is saved at every step. Where the record tells of a
// battle in progress, this goes on with that one, between the players and for the instigator that it names.
//
// Only a battle that has its own price is paid here, once its sides are settled. Any other has been paid for by then.
class Battle : public KavonAction {
 public:
  Battle(KavonMatch& match, bool payBattleCost, bool reportLog)
      : KavonAction(match), payBattleCost(payBattleCost), reportLog(reportLog) {}

  // For a battle that one player makes another one fight.
  KavonPlayerEntity* attackerOverride = nullptr;
  KavonPlayerEntity* combatInstigator = nullptr;
  // For a battle on record of which no more is left than its aftermath. It needs no target.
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
