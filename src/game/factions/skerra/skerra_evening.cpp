#include "engine/actions/sequence.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/factions/tracks.h"
#include "game/rules/gain_vp.h"
#include "game/setup/player_init_data.h"
#include "game/turn/ability_loops.h"

namespace game {

Steps<ActionPtr> SkerraDynastiesEveningAction::execute() {
  // A game that was left while the player discarded is still at this checkpoint, but has its points.
  if (isAt(Checkpoints::Evening) && !match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
    // The steps of daylight have had their last chance.
    if (const auto pick = ConfirmEndOfTurn(player);
        pick && GetLatestUndoNode(match)->GetAttributeValue(KavonAttributes::Phase) == Phases::Evening) {
      pick->kind = "BasicEntityList";
      co_yield pick;
    }
    if (!isAt(Checkpoints::Evening)) co_return;
    co_yield Each(scoreRoosts());
  }
  if (isAt(Checkpoints::Evening) && player.NotDisabled("Draw")) {
    co_yield DrawThenDiscard(player, player.AdditionalDraws() + 1);
  }
  co_yield player.TransitionCurrentTurnLocation(Checkpoints::Evening, SkerraCheckpoints::TurnOver);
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
