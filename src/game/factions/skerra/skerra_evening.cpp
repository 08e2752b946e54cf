#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/turn/ability_loops.h"

namespace game {

Steps<ActionPtr> SkerraDynastiesEveningAction::execute() {
  // A match that was left while the player discarded cards resumes at this checkpoint, but has already scored the
  // roosts.
  if (isAt(Checkpoints::Evening) && !match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
    // If the latest step was made in the evening, this is the last chance to undo it. Steps of daylight aren't offered
    // here, because the player could undo them until daylight ended.
    if (const auto pick = ConfirmEndOfTurn(player);
        pick && GetLatestUndoNode(match)->GetAttributeValue(KavonAttributes::Phase) == Phases::Evening) {
      pick->kind = "BasicEntityList";
      co_yield pick;
    }
    if (!isAt(Checkpoints::Evening)) co_return;
    co_yield Each(ISkerraPlayerPropertiesUtils::ScoreRoosts(&player));
  }
  if (isAt(Checkpoints::Evening) && player.NotDisabled("Draw")) {
    co_yield DrawThenDiscard(player, player.AdditionalDraws() + 1);
  }
  co_yield player.TransitionCurrentTurnLocation(Checkpoints::Evening, SkerraCheckpoints::TurnOver);
}

}  // namespace game
