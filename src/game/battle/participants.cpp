/*
 * Settles who takes part in a battle, by asking the attacker and storing the answers as account
 * IDs in the shared battle record. The defender has to be recorded before an ally is chosen,
 * because BattleSides::Of dereferences both players. Each change to the record is followed by a
 * write, so that a resumed match finds it.
 */
#include "game/battle/participants.h"

#include <algorithm>

#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/battle/battle_sides.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/run_abilities.h"

namespace game {
namespace {

bool canDefend(const Entity& piece) {
  const PieceTypes type = PieceType(piece);
  return type == PieceTypes::Warrior || type == PieceTypes::Building || type == PieceTypes::Token ||
         type == PieceTypes::Pawn;
}

}  // namespace

Steps<ActionPtr> PickDefender::execute() {
  defender = context->GetTargetEntity(match);
  if (auto* undo = dynamic_cast<UndoAbility*>(defender)) {
    // Cleared before the undo runs, so the caller sees nullptr and doesn't take the undo ability
    // for a piece to attack.
    defender = nullptr;
    co_yield RunUndoAbility(*undo, *context);
  }
}

// Collects the owners of the pieces in the clearing, each once and without the attacker. If the
// pieces belong to A, B, B and C and A attacks, the enemies are B and C, and A is asked. With only
// A, B and B there is one enemy, who is recorded without a question.
Steps<ActionPtr> BattleGetDefender::execute() {
  const auto battle = match.GetCombatDetails();
  KavonPlayerEntity& attacker = *battle->GetAttacker(match);
  std::vector<KavonPlayerEntity*> enemies;
  for (const Entity* piece : battle->GetBattleNode(match).Children()) {
    KavonPlayerEntity* owner = canDefend(*piece) ? match.GetPlayerForFaction(Faction(*piece)) : nullptr;
    if (owner && owner != &attacker && std::ranges::count(enemies, owner) == 0) enemies.push_back(owner);
  }
  // With no enemy, or with a failed pick below, the record is left as it was.
  if (enemies.empty()) co_return;

  const PlayerEntity* defender = enemies.front();
  if (enemies.size() > 1) {
    auto pick = Make<SelectedFrom>(enemies, match);
    pick->Ask(attacker, Prompt);
    co_yield pick;
    if (!pick->succeeded) co_return;
    defender = &dynamic_cast<PlayerEntity&>(*pick->targets.front());
  }
  battle->defender = defender->accountID;
  co_yield WriteBattle(match);
}

Steps<ActionPtr> WendrikChooseAlliedAttacker::execute() {
  const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
  std::vector<Entity*> allies;
  for (Entity* piece : clearing.Children()) {
    const bool isAlly = PieceType(*piece) == PieceTypes::Warrior && attacker.IsAlliedWith(Faction(*piece));
    // The defender's own warriors are left out even if the attacker is allied with that faction,
    // since they can't fight on both sides.
    if (isAlly && piece->owningPlayer != &defender) allies.push_back(piece);
  }

  if (!allies.empty()) {
    co_yield match.PassToPlayerAction(attacker);
    auto pick = Make<SelectedFrom>(allies, match);
    pick->Ask(attacker, "kavon.varne.actions.BattleActions.WendrikChooseAlliedAttacker");
    // Helping is optional: the pick isn't forced, and the attacker gets a Skip button.
    pick->forced = false;
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{attacker.entityID, PhaseButtonTypes::Skip}});
    co_yield pick;
    if (pick->succeeded) {
      // The chosen warrior only stands for its owner. The record keeps the player, not the piece.
      battle->alliedAttacker = pick->targets.front()->owningPlayer->accountID;
      co_yield WriteBattle(match);
      co_yield FirstTimeHint(FirstTimeHints::WendrikAllyAttack, *match.CurrentPlayer());
    }
    attacker.SaveGame({});
    co_yield match.PassToPlayerAction(*match.CurrentPlayer());
  }
  if (battle->alliedAttacker) co_yield GeneralAchievementEvent(attacker.accountID, {"wendrik_commander"}, match);
  // Reached with or without an ally. Without this step, a resumed battle would return to the
  // choice of allies.
  co_yield SetBattlePhase(match, {.server = ServerPhases::PayBattleCosts});
}

}  // namespace game
