#pragma once

#include "game/match/kavon_action.h"

// Who fights in a battle.
namespace game {

// Reads the answer to a question for the piece to attack: `Targeting(Make<PickDefender>(match), pick)`. The question
// may offer the undo ability as well: then that runs, and there is no defender.
class PickDefender : public KavonAction {
 public:
  using KavonAction::KavonAction;

  Entity* defender = nullptr;

 private:
  Steps<ActionPtr> execute() override;
};

// Enters the defender in a record that only names attacker and clearing. Of several factions, the attacker chooses.
class BattleGetDefender : public KavonAction {
 public:
  using KavonAction::KavonAction;

  static constexpr const char* Prompt = "kavon.varne.actions.BattleActions.BattleGetDefender";

 private:
  Steps<ActionPtr> execute() override;
};

// A wanderer who attacks may have the warriors of an ally fight along. For any attacker, the battle moves on to its
// costs.
class WendrikChooseAlliedAttacker : public KavonAction {
 public:
  using KavonAction::KavonAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
