#include "platform/platform.h"

#include "platform/camera.h"
#include "platform/canvas.h"
#include "platform/collider.h"
#include "platform/components.h"

namespace platform {

void RegisterPlatform() {
  static const bool done = [] {
    components::Register<Camera, BoxCollider, Canvas, CanvasGroup, ClipArea>();
    return true;
  }();
  static_cast<void>(done);
}

}  // namespace platform
