#pragma once

#include <type_traits>

#include "platform/ui/event_data.h"
#include "platform/ui/live.h"
#include "runtime/log.h"

// Interfaces for input events. A component that wants to receive an event derives from its handler:
//
//   class Card final : public Component, public ClickHandler {
//     void Clicked(PointerData& pointer) override { ... }
//   };

namespace platform {

#define VORN_EVENT_HANDLER(Handler, Method, Data) \
  class Handler {                                 \
   public:                                        \
    virtual ~Handler() = default;                 \
    virtual void Method(Data& data) = 0;          \
  }

// Sent when a pointer moves onto the object or a descendant, and when it leaves them again.
VORN_EVENT_HANDLER(EnterHandler, PointerEntered, PointerData);
VORN_EVENT_HANDLER(ExitHandler, PointerExited, PointerData);
// Sent when a pointer is pressed on the object.
VORN_EVENT_HANDLER(PressHandler, PointerPressed, PointerData);
// Sent to the pressed object when the press ends, even if the pointer is elsewhere by then. Also sent when the pointer
// begins to drag another object.
VORN_EVENT_HANDLER(ReleaseHandler, PointerReleased, PointerData);
// Sent when a pointer was pressed and released on the object, unless it has dragged another object meanwhile.
VORN_EVENT_HANDLER(ClickHandler, Clicked, PointerData);

// Sent when a pointer is pressed on an object that can be dragged, before it is known whether a drag follows.
VORN_EVENT_HANDLER(DragPrepareHandler, DragPrepared, PointerData);
VORN_EVENT_HANDLER(DragBeginHandler, DragBegan, PointerData);
VORN_EVENT_HANDLER(DragHandler, Dragged, PointerData);
VORN_EVENT_HANDLER(DragEndHandler, DragEnded, PointerData);
// Sent when something was dragged onto the object and let go there.
VORN_EVENT_HANDLER(DropHandler, Dropped, PointerData);
VORN_EVENT_HANDLER(ScrollHandler, Scrolled, PointerData);

// Sent when the object is selected. Keys and gamepads act on the selected object.
VORN_EVENT_HANDLER(SelectHandler, Selected, EventData);
// Sent to the selected object in each frame in which the active input module handles input.
VORN_EVENT_HANDLER(SelectedUpdateHandler, SelectedUpdated, EventData);
// Sent when the object is no longer selected.
VORN_EVENT_HANDLER(DeselectHandler, Deselected, EventData);
// Sent to the selected object.
VORN_EVENT_HANDLER(MoveHandler, Moved, MoveData);
VORN_EVENT_HANDLER(SubmitHandler, Submitted, EventData);
VORN_EVENT_HANDLER(CancelHandler, Canceled, EventData);

#undef VORN_EVENT_HANDLER

// Returns whether the object has a live component (see IsLive()) that derives from `Handler`.
template <class Handler>
bool Handles(const SceneObject& object) {
  bool handles = false;
  VisitLive<Handler>(object, [&](Handler&) { return !(handles = true); });
  return handles;
}

// Returns the nearest object with a live `Handler`, from `object` upward, or nullptr.
template <class Handler>
SceneObject* HandlerFor(SceneObject* object) {
  while (object && !Handles<Handler>(*object)) object = object->Parent();
  return object;
}

// Sends an event to all live components of an object that handle it: Send(card, &ClickHandler::Clicked, pointer).
// Returns whether there were any. Exceptions that they throw are logged.
template <class Handler, class Data>
bool Send(const SceneObject* object, void (Handler::*event)(Data&), std::type_identity_t<Data>& data) {
  bool handled = false;
  if (!object) return false;
  VisitLive<Handler>(*object, [&](Handler& handler) {
    runtime::CatchAndLog([&] { (handler.*event)(data); }, object);
    return handled = true;
  });
  return handled;
}

// Sends an event to the nearest object that handles it, from `object` upward. Returns that object, or nullptr.
template <class Handler, class Data>
SceneObject* SendUpward(SceneObject* object, void (Handler::*event)(Data&), std::type_identity_t<Data>& data) {
  SceneObject* const target = HandlerFor<Handler>(object);
  Send(target, event, data);
  return target;
}

}  // namespace platform
