/*
 * Hands the expansion gate and the version label to components::Register in one call.
 */
#include "client/menus/updates/expansion_gate.h"
#include "client/menus/updates/version_label.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterUpdates() { components::Register<BoardgamesObbBehaviour, VersionNumberText>(); }

}  // namespace client::menus
