/*
 * Reads and changes the progress numbers in the match's one battle record. Changes are made in
 * place on the shared record, which is then handed back to SetCombatDetails to be written.
 */
#include "game/battle/battle_phases.h"

#include "engine/actions/decorators.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

namespace game {

int CurrentBattlePhase(const KavonMatch& match) {
  const auto battle = match.GetCombatDetails();
  return battle ? battle->serverPhase : ServerPhases::None;
}

ActionPtr SetBattlePhase(KavonMatch& match, BattlePhase phase) {
  const auto steps = [&match, phase]() -> Steps<ActionPtr> {
    const auto battle = match.GetCombatDetails();
    // A number that the caller leaves out keeps its value: {.server = 130} changes serverPhase to
    // 130 and leaves the display phase alone.
    battle->phase = phase.display.value_or(battle->phase);
    battle->serverPhase = phase.server.value_or(battle->serverPhase);
    co_yield WriteBattle(match);
  };
  return AsAction(steps, match);
}

ActionPtr WriteBattle(KavonMatch& match) { return match.SetCombatDetails(match.GetCombatDetails(), false); }

ActionPtr ForgetBattle(KavonMatch& match) { return match.SetCombatDetails(Make<CombatInfo>(), false); }

}  // namespace game
