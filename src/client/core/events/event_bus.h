#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

#include "client/core/events/event_handlers.h"
#include "runtime/ref.h"

namespace runtime {
class SceneObject;
}

// Any object can send events. To get them, add a listener for that object and a class of events:
//
//   pressed = AddListener<LongPressStartedEvent>(Object(), [this](LongPressStartedEvent& event) { ... });
//   DispatchEvent(target, LongPressStartedEvent(press));
//
// A listener is removed completely when its Subscription is dropped.

namespace client::core {

// The sender of an event: a scene object, a component, or any other object, which is identified by its address.
class EventSource {
 public:
  EventSource() = default;
  EventSource(const SceneObject& object);
  template <class T>
    requires std::is_class_v<T>
  EventSource(const T& sender) {
    if constexpr (std::derived_from<T, Destroyable>) {
      identity.first = sender.InstanceId();
    } else {
      identity.second = reinterpret_cast<std::uintptr_t>(&sender);
    }
  }

  bool IsSceneObject() const { return isSceneObject; }
  // Returns nullptr unless the sender is a scene object that still exists.
  SceneObject* AsSceneObject() const { return object.Get(); }
  explicit operator bool() const { return identity != nobody; }
  friend bool operator==(const EventSource& one, const EventSource& other) { return one.identity == other.identity; }
  friend bool operator<(const EventSource& one, const EventSource& other) { return one.identity < other.identity; }

 private:
  // Destroyable objects are identified by their InstanceId, because a later object may get the same address.
  using Identity = std::pair<std::int32_t, std::uintptr_t>;
  static constexpr Identity nobody{-1, 0};

  Identity identity = nobody;
  Ref<SceneObject> object;
  bool isSceneObject = false;
};

// The base class of all events. Each subclass has DESCRIBED(Class) in its body and DESCRIBE(Class, Base) in its source
// file.
struct KVLEvent : Object {
  // DispatchEvent() sets this to the object whose listeners it calls.
  EventSource Source;

  DESCRIBED(KVLEvent);
};

// An event that goes from the scene object that sends it to each object above, up to the top of the tree. `Source` is
// the object that it has reached.
class BubbleEvent : public KVLEvent {
 public:
  bool IsBubbling() const { return bubbling; }
  // Keeps the event from going further up. The other listeners of the current object still get it.
  void StopBubbling() { bubbling = false; }

  DESCRIBED(BubbleEvent);

 private:
  bool bubbling = true;
};

[[nodiscard]] Subscription AddListener(const EventSource& source, const ClassInfo& type,
                                       EventHandlers::AnyHandler handler);
// Adds a listener. `handler` takes a T&, a std::shared_ptr<T> or nothing. EventHandlers describes the order of the
// calls.
template <Described T, class Handler>
[[nodiscard]] Subscription AddListener(const EventSource& source, Handler handler) {
  return AddListener(source, T::Description(), EventHandlers::Adapt<T>(std::move(handler)));
}

// Calls all listeners before it returns. A listener may call DispatchEvent() again with the same event and another
// source. When that call returns, the event's `Source` is what it was before. Throws if the source of a BubbleEvent
// isn't a scene object.
void DispatchEvent(const EventSource& source, const std::shared_ptr<KVLEvent>& event);
template <std::derived_from<KVLEvent> T>
void DispatchEvent(const EventSource& source, T event) {
  DispatchEvent(source, std::make_shared<T>(std::move(event)));
}

}  // namespace client::core
