#pragma once

#include <type_traits>

#include "platform/ui/event_data.h"
#include "platform/ui/live.h"
#include "runtime/log.h"

// Who takes part in input. A component that wants to hear of something derives from the handler for it:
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

// A pointer comes over the object or something below it, and leaves it again.
VORN_EVENT_HANDLER(EnterHandler, PointerEntered, PointerData);
VORN_EVENT_HANDLER(ExitHandler, PointerExited, PointerData);
// Pressed on it; released, wherever the pointer is by then; pressed and released on it.
VORN_EVENT_HANDLER(PressHandler, PointerPressed, PointerData);
VORN_EVENT_HANDLER(ReleaseHandler, PointerReleased, PointerData);
VORN_EVENT_HANDLER(ClickHandler, Clicked, PointerData);

// Pressed on something that can be dragged, before it is known whether it will be.
VORN_EVENT_HANDLER(DragPrepareHandler, DragPrepared, PointerData);
VORN_EVENT_HANDLER(DragBeginHandler, DragBegan, PointerData);
VORN_EVENT_HANDLER(DragHandler, Dragged, PointerData);
VORN_EVENT_HANDLER(DragEndHandler, DragEnded, PointerData);
// Something was dragged here and let go.
VORN_EVENT_HANDLER(DropHandler, Dropped, PointerData);
VORN_EVENT_HANDLER(ScrollHandler, Scrolled, PointerData);

// It became the object that keys and gamepads act on, still is, or no longer is.
VORN_EVENT_HANDLER(SelectHandler, Selected, EventData);
VORN_EVENT_HANDLER(SelectedUpdateHandler, SelectedUpdated, EventData);
VORN_EVENT_HANDLER(DeselectHandler, Deselected, EventData);
// Sent to the selected object.
VORN_EVENT_HANDLER(MoveHandler, Moved, MoveData);
VORN_EVENT_HANDLER(SubmitHandler, Submitted, EventData);
VORN_EVENT_HANDLER(CancelHandler, Canceled, EventData);

#undef VORN_EVENT_HANDLER

// Whether a live component of the object handles such events.
template <class Handler>
bool Handles(const SceneObject& object) {
  bool handles = false;
  VisitLive<Handler>(object, [&](Handler&) { return !(handles = true); });
  return handles;
}

// The nearest object that handles such events, from this one upward; or none.
template <class Handler>
SceneObject* HandlerFor(SceneObject* object) {
  while (object && !Handles<Handler>(*object)) object = object->Parent();
  return object;
}

// Sends an event to all live components of an object that handle it: Send(card, &ClickHandler::Clicked, pointer).
// Answers whether there were any. What they throw is logged.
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

// Sends it to the nearest object that handles it, from this one upward, and answers that object or none.
template <class Handler, class Data>
SceneObject* SendUpward(SceneObject* object, void (Handler::*event)(Data&), std::type_identity_t<Data>& data) {
  SceneObject* const target = HandlerFor<Handler>(object);
  Send(target, event, data);
  return target;
}

}  // namespace platform
