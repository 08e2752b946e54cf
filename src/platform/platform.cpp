#include "platform/platform.h"

#include "platform/animation/animation.h"
#include "platform/camera.h"
#include "platform/canvas.h"
#include "platform/collider.h"
#include "platform/components.h"
#include "platform/ui/widgets.h"
#include "platform/world_views.h"

namespace platform {

void RegisterPlatform() {
  static const bool done = [] {
    components::RegisterBuiltIn<Camera, BoxCollider, Canvas, CanvasGroup, ClipArea, WorldPicture, Strip, MeshView,
                                Light>();
    RegisterWidgets();
    RegisterAnimation();
    return true;
  }();
  static_cast<void>(done);
}

}  // namespace platform
