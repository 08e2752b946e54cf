/*
 * Registers the components of both wiring headers in one call; a component added to those headers
 * must also be added to this list.
 */
#include "client/ui/wiring/model_events.h"
#include "client/ui/wiring/relays.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterWiring() {
  components::Register<LifecycleEvents, BoolEvents, EventsForMouseOnCollider, TriggeredEvents, EventAtEndOfFrameCircuit,
                       InputCooldownPassThrough, EventsForCanPageDisplay, EventsForVersionedParentTransformChange,
                       DataCompositionEvents>();
}

}  // namespace client::ui
