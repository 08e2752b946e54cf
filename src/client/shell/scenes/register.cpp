/*
 * Makes the components that track the active scene and the user's whereabouts known to the
 * component registry, in one call.
 */
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/json/json.h"
#include "platform/scene/components.h"

namespace client::shell {

DESCRIBE_RECORD(Whereabouts, void)

void RegisterSceneChanges() {
  components::Register<SceneChangeModel, SceneChangeEndorser, KavonLoadingBlackout, Whereabouts>();
}

}  // namespace client::shell
