/*
 * Hands the component types for presses, multitouch gestures and cursors to the component
 * registry, so that a caller needs only RegisterPresses() and none of the headers that define
 * them.
 */
#include "client/ui/input/click_dispatcher.h"
#include "client/ui/input/cursor_manager.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/input/multitouch.h"
#include "client/ui/input/press_filters.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterPresses() {
  components::Register<InputManager, MacControlClick, ClickDispatcher, MultitouchInputManager, PinchGesture,
                       RotateGesture, PressKindFilter, FilterPressByTouch, FilterPressWithinHierarchy,
                       FilteredPressEventActions>();
  components::Register<CursorDefinition, CursorManager>();
}

}  // namespace client::ui
