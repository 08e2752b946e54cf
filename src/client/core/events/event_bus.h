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

// Events that any object may send, and others hear by asking for that object and that class of event:
//
//   pressed = AddListener<LongPressStartedEvent>(Object(), [this](LongPressStartedEvent& event) { ... });
//   DispatchEvent(target, LongPressStartedEvent(press));
//
// A listener listens for as long as it holds its Subscription, and nothing of it stays behind.

namespace client::core {

// Who sends an event: a scene object, a component, or any other object, which is known by its address.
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
  // None unless it is a scene object that still exists.
  SceneObject* AsSceneObject() const { return object.Get(); }
  explicit operator bool() const { return identity != nobody; }
  friend bool operator==(const EventSource& one, const EventSource& other) { return one.identity == other.identity; }
  friend bool operator<(const EventSource& one, const EventSource& other) { return one.identity < other.identity; }

 private:
  // What is destroyable goes by its id, since a later object may get its address.
  using Identity = std::pair<std::int32_t, std::uintptr_t>;
  static constexpr Identity nobody{-1, 0};

  Identity identity = nobody;
  Ref<SceneObject> object;
  bool isSceneObject = false;
};

// Each class of event has DESCRIBED(Class) in its body and DESCRIBE(Class, Base) in its source file.
struct KVLEvent : Object {
  // Set by the dispatch.
  EventSource Source;

  DESCRIBED(KVLEvent);
};

// Sent by a scene object, it climbs from there to the top of the tree; its source is the object that it has reached.
class BubbleEvent : public KVLEvent {
 public:
  bool IsBubbling() const { return bubbling; }
  // The other listeners of this object still hear it.
  void StopBubbling() { bubbling = false; }

  DESCRIBED(BubbleEvent);

 private:
  bool bubbling = true;
};

[[nodiscard]] Subscription AddListener(const EventSource& source, const ClassInfo& type,
                                       EventHandlers::AnyHandler handler);
// Handlers and their order are those of EventHandlers.
template <Described T, class Handler>
[[nodiscard]] Subscription AddListener(const EventSource& source, Handler handler) {
  return AddListener(source, T::Description(), EventHandlers::Adapt<T>(std::move(handler)));
}

// All listeners have run when this returns. An event that is passed on from another source has that one again then.
// Throws when a BubbleEvent doesn't come from a scene object.
void DispatchEvent(const EventSource& source, const std::shared_ptr<KVLEvent>& event);
template <std::derived_from<KVLEvent> T>
void DispatchEvent(const EventSource& source, T event) {
  DispatchEvent(source, std::make_shared<T>(std::move(event)));
}

}  // namespace client::core
