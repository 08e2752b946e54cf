/*
 * Turns state that has to be polled into events that scenes can react to. Two of the components
 * remember what they last saw and raise an event only when it differs; the third sends its data in
 * an event on request.
 */
#include "client/ui/wiring/model_events.h"

#include <utility>

#include "platform/scene/scene_json.h"

namespace client::ui {

void EventsForCanPageDisplay::dirtyUpdate() {
  // Reads both answers before raising an event, so that a handler that turns the page can't affect
  // the second one.
  const bool back = Model()->CanDecrementDisplay(), forth = Model()->CanIncrementDisplay();
  if (std::exchange(couldDecrement, back) != back) onCanDecrement.Raise(back);
  if (std::exchange(couldIncrement, forth) != forth) onCanIncrement.Raise(forth);
}

void EventsForVersionedParentTransformChange::onUpdate() {
  // Without a transform, the cached version is compared with itself, so no event is raised.
  const std::uint64_t version = versionedTransform ? versionedTransform->Version() : cachedVersion;
  if (std::exchange(cachedVersion, version) != version) onVersionChanged.Raise();
}

void DataCompositionEvents::Event_FireEvent() {
  DataCompositionEvent event;
  event.data = Data();
  DispatchEvent(Object(), std::move(event));
}

DESCRIBE(DataCompositionEvent, BubbleEvent)
DESCRIBE_RECORD(EventsForVersionedParentTransformChange, void, MEMBER(versionedTransform, "versionedTransform"),
                MEMBER(onVersionChanged, "onVersionChanged"))
DESCRIBE_RECORD(EventsForCanPageDisplay, void, MEMBER(onCanDecrement, "onCanDecrement"),
                MEMBER(onCanIncrement, "onCanIncrement"))
DESCRIBE_RECORD(DataCompositionEvents, void, OPERATION(Event_FireEvent, "Event_FireEvent"))

}  // namespace client::ui
