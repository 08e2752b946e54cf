#pragma once

#include "game/match/kavon_action.h"

// Who fights in a battle.
namespace game {

// Reads which piece to attack from the answer to a question: `Targeting(Make<PickDefender>(match), pick)`. The question
// may also offer the undo ability. If the player chooses that, it runs, and `defender` stays nullptr.
class PickDefender : public KavonAction {
 public:
  using KavonAction::KavonAction;

  Entity* defender = nullptr;

 private:
  Steps<ActionPtr> execute() override;
};

// Adds the defender to a battle record that only names the attacker and the clearing. If several other factions have
// pieces there, the attacker chooses.
class BattleGetDefender : public KavonAction {
 public:
  using KavonAction::KavonAction;

  static constexpr const char* Prompt = "kavon.varne.actions.BattleActions.BattleGetDefender";

 private:
  Steps<ActionPtr> execute() override;
};

// If the attacker is a wanderer, lets them choose an ally whose warriors fight along. In any case, the battle then
// moves on to ServerPhases::PayBattleCosts.
class WendrikChooseAlliedAttacker : public KavonAction {
 public:
  using KavonAction::KavonAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
