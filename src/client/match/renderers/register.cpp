#include "client/match/renderers/register.h"

#include "client/match/renderers/score_renderers.h"
#include "client/match/renderers/subscriber_renderers.h"
#include "client/match/renderers/track_slot.h"
#include "client/match/renderers/value_renderers.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterRenderers() {
  components::Register<EntityText, EntityTooltip, EntityPicture, EntityTint, ShownWhile, UnitTrackSlot>();
  components::Register<PlayerVictoryPointRenderer, MatchResultsScoreRenderer>();
  components::Register<SubscriberNameRenderer, DescriptionRenderer, SubscriberImageRenderer,
                       SubscriberVictoryPointRenderer, SubscriberVictoryPointDirectionRenderer,
                       ActivateForHasVictoryPoints>();
}

}  // namespace client::match
