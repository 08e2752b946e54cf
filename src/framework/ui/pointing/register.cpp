/*
 * Registers the components for pointers, drags and cursors in one call, which RegisterFrameworkUi
 * makes. A new component of this folder has to be added to the list.
 */
#include "framework/ui/pointing/child_collider_disabler.h"
#include "framework/ui/pointing/drag_dispatcher.h"
#include "framework/ui/pointing/hand_cursor.h"
#include "framework/ui/pointing/mouse_manager.h"
#include "framework/ui/pointing/mousethrough.h"
#include "framework/ui/pointing/screen_camera.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterPointing() {
  components::Register<DragDispatcher, MouseManager, ChildColliderDisabler, HandCursor, ScreenCamera,
                       CustomLayerMouseManagerOverride, MousethroughWindow, MousethroughCamera>();
}

}  // namespace framework::ui
