#include "engine/actions/sequence.h"
#include "engine/pickers/selected_ability.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/factions/tracks.h"
#include "game/match/prompts.h"
#include "game/rules/gain_vp.h"
#include "game/setup/player_init_data.h"
#include "game/turn/ability_loops.h"

namespace game {

Steps<ActionPtr> SkerraDynastiesEveningAction::execute() {
  if (player.CurrentTurnLocation() != Checkpoints::Evening) co_return;
  // A game that was left while the player discarded is still at this checkpoint, but has its points.
  if (!match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
    for (const ActionPtr& step : confirmEndOfTurn()) co_yield step;
    if (player.CurrentTurnLocation() != Checkpoints::Evening) co_return;
    for (const ActionPtr& step : scoreRoosts()) co_yield step;
  }
  if (player.NotDisabled("Draw")) co_yield DrawThenDiscard(player, player.AdditionalDraws() + 1);
  co_yield player.SetCurrentTurnLocation(SkerraCheckpoints::TurnOver);
}

// The last chance to take back what was done this evening: drawing is final.
Steps<ActionPtr> SkerraDynastiesEveningAction::confirmEndOfTurn() {
  UndoAbility* undo = match.playmat->undo ? match.playmat->undo->GetUndoForSelection(&player) : nullptr;
  if (!undo || GetLatestUndoNode(match)->GetAttributeValue(KavonAttributes::Phase) != Phases::Evening) co_return;

  auto pick = Make<SelectedAbility>(std::vector{undo}, match);
  pick->Ask(player, Prompts::EndTurn);
  pick->kind = "BasicEntityList";
  pick->forced = false;
  pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::None);
  co_yield Targeting(Make<ReccuringAbilitySelection>(match), pick);
}

Steps<ActionPtr> SkerraDynastiesEveningAction::scoreRoosts() {
  const int points = ISkerraPlayerPropertiesUtils::GetRoostPoints(player);
  if (!player.tpMatchInitData->canGainVP || points < 1) co_return;

  SequenceHelper sequence("SkerraEveningScore", match);
  sequence.Has(KavonAttributes::VictoryPoints, points);
  sequence.Has(KavonAttributes::BuildableSpots, Track(*player.roosts).Uncovered());
  co_yield sequence.Start();
  co_yield GainVP(player, points, "EOTroosts");
  co_yield sequence.Stop();
}

}  // namespace game
