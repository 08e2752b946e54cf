/*
 * Turns presses into drag events. A new press is stored with the objects under it, onUpdate()
 * starts the drag once the press is sloppy, and its end is reported to the same objects. Event
 * handlers can cause changes to `presses`, so the code doesn't rely on its entries while it sends
 * events.
 */
#include "framework/ui/pointing/drag_dispatcher.h"

#include <algorithm>
#include <utility>

#include "client/core/screen/resolution.h"
#include "client/ui/input/input_manager.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {
namespace {

template <class Event>
void dragEventTo(const std::vector<Ref<SceneObject>>& objects, const PressPtr& press) {
  // Iterates over a copy, because a handler may change the list. An object destroyed meanwhile is
  // skipped below.
  for (const Ref<SceneObject>& object : std::vector(objects)) {
    Event event;
    event.press = press;
    if (object) DispatchEvent(*object, std::move(event));
  }
}

}  // namespace

float DragDispatcher::DragSlop() const { return dragSlopInches * ScreenResolution::DPI(); }

void DragDispatcher::onStart() {
  const InputManager& input = InputManager::Find();
  listening = {AddListener<PressStartedEvent>(input, [this](PressEvent& event) { pressStarted(event.press); }),
               AddListener<PressEndedEvent>(input, [this](PressEvent& event) { pressEnded(event.press); })};
}

// Objects that another held press went down on are left out, so a second finger on them starts no
// second drag.
void DragDispatcher::pressStarted(const PressPtr& press) {
  Held held{.press = press};
  if (press->Down.Hit)
    for (const Ref<SceneObject>& object : press->Down.Hit->Transforms)
      if (object && std::ranges::none_of(presses, [&](const Held& each) { return each.press->Down.Contains(*object); }))
        held.drags.push_back(object);
  presses.push_back(std::move(held));
}

void DragDispatcher::pressEnded(const PressPtr& press) {
  const auto found = std::ranges::find(presses, press, &Held::press);
  if (found == presses.end()) return;
  // Taken out of the list before any handler runs.
  const Held held = std::move(*found);
  presses.erase(found);
  // A press that never became a drag ends without an event.
  if (held.dragging) dragEventTo<DragEndedEvent>(held.drags, press);
}

void DragDispatcher::onUpdate() {
  const float slop = DragSlop();
  // Uses an index because handlers may add or remove presses. `dragging` is set before sending, so
  // a drag starts only once.
  for (std::size_t i = 0; i < presses.size(); ++i)
    if (presses[i].press->IsSloppy(slop) && !std::exchange(presses[i].dragging, true))
      dragEventTo<DragStartedEvent>(presses[i].drags, PressPtr(presses[i].press));
}

DESCRIBE(DragEvent, PressEvent)
DESCRIBE(DragStartedEvent, DragEvent)
DESCRIBE(DragEndedEvent, DragEvent)
DESCRIBE_RECORD(DragDispatcher, void, MEMBER(dragSlopInches, "dragSlopInches"))

}  // namespace framework::ui
