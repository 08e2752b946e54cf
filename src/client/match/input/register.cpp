#include "client/match/input/register.h"

#include "client/match/input/draggable_card.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMatchInput() { components::Register<PlaymatPhysicsInput, DraggableCard>(); }

}  // namespace client::match
