/*
 * Registers the component types, widgets and animation parts of the platform.
 */
#include "platform/platform.h"

#include "platform/animation/animation.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/collider.h"
#include "platform/scene/components.h"
#include "platform/scene/world_views.h"
#include "platform/ui/widgets.h"

namespace platform {

void RegisterPlatform() {
  // The initialiser of a local static runs once, even if several threads arrive together, so later
  // calls do nothing.
  static const bool done = [] {
    components::Register<Camera, BoxCollider, Canvas, CanvasGroup, ClipArea, WorldPicture, MeshView, Light>();
    RegisterWidgets();
    RegisterAnimation();
    return true;
  }();
  static_cast<void>(done);
}

}  // namespace platform
