#include "game/battle/interrupt_cards.h"

#include <algorithm>

#include "engine/actions/cost_action.h"
#include "engine/undo/undo_ability.h"
#include "game/battle/battle_phases.h"
#include "game/entities/kavon_playmat.h"
#include "game/match_utility.h"
#include "game/rules/ability_triggers.h"
#include "game/turn/ability_loops.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

ActionPtr settleRemovals(KavonPlayerEntity& player) {
  return AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.skipOstrelKeepFieldHospital = true});
}

}  // namespace

Steps<ActionPtr> ChooseInterruptCards::execute() {
  const bool handsOver = options.setPassAndPlayPlayer && HasCards();
  if (handsOver) co_yield match.PassToPlayerAction(player);

  for (bool goOn = HasCards(); goOn; goOn = !passed && isOpen() && HasCards()) {
    // The field hospital waits until no battle is in progress.
    if (!inBattle()) {
      co_yield Each(player.DeferredFieldHospital());
    }
    co_yield settleRemovals(player);
    if (!HasCards()) break;
    co_yield Each(offer());
    // In a battle, playing a card can save the game before the card is exhausted or discarded. A match that is resumed
    // from that save would offer the card again. So save the game again here, even if it is a computer player's turn.
    match.CurrentPlayer()->SaveGame({.clearDisplayActions = options.clearDisplayActions, .force = inBattle()});
  }

  co_yield settleRemovals(player);
  if (handsOver) co_yield match.PassToPlayerAction(*match.CurrentPlayer());
}

Steps<ActionPtr> ChooseInterruptCards::offer() {
  AbilityList offered = cards();
  if (!inBattle()) match.playmat->undo->AddUndoToSelection(offered, &player);
  const auto pick = OfferAbilities(offered, player, "kavon.varne.actions.BattleActions.ChooseInterruptCards");
  pick->kind = "PlayInterrupt";
  using enum AbilityChoice::Pass;
  const auto choice = Make<AbilityChoice>(player, pick, inBattle() ? IsFinal : IsAStep);
  co_yield choice;
  passed = choice->passed;
}

std::vector<AbilityDefinition*> ChooseInterruptCards::cards() const {
  const Context payer = context.value_or(Context(player));
  return MatchUtility::SelectAbilities(player.persistentArea->Children(), [&](AbilityDefinition& ability) {
    return HasCardTrait(ability, trait) && ability.Cost(payer)->CanBePaid(payer);
  });
}

// Returns whether cards with this trait can still be played. A card that was played, or a step that was undone, may
// have moved the game to another phase.
bool ChooseInterruptCards::isOpen() const {
  switch (trait) {
    case CardTrait::AttackInterrupt:
      return CurrentBattlePhase(match) == ServerPhases::AttackerInterrupts;
    case CardTrait::DefenderInterrupt:
      return CurrentBattlePhase(match) == ServerPhases::DefenderInterrupts;
    case CardTrait::BirdsongStart:
      return player.CurrentTurnLocation() == Checkpoints::BirdsongCards;
    case CardTrait::DaylightStart:
      return player.CurrentTurnLocation() == Checkpoints::BirdsongDone;
    case CardTrait::EveningStart:
      return player.CurrentTurnLocation() == Checkpoints::DaylightDone;
    default:
      return false;
  }
}

}  // namespace game
