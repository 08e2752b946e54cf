/*
 * Passes the value renderers, the player's score and the track slot to the scene's component
 * registry in a single call.
 */
#include "client/match/renderers/player_score.h"
#include "client/match/renderers/track_slot.h"
#include "client/match/renderers/value_renderers.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterRenderers() {
  components::Register<EntityText, EntityTooltip, EntityPicture, EntityTint, ShownWhile>();
  components::Register<PlayerVictoryPointRenderer, UnitTrackSlot>();
}

}  // namespace client::match
