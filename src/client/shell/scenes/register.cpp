#include "client/shell/scenes/register.h"

#include "client/shell/scenes/change_scene.h"
#include "platform/scene/components.h"

namespace client::shell {

void RegisterSceneChanges() { components::Register<SceneChangeModel, SceneChangeEndorser, KavonLoadingBlackout>(); }

}  // namespace client::shell
