#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/event.h"

namespace client::core {

// A table of listeners by the class of events or messages that they want to get. These classes are described with
// DESCRIBED and DESCRIBE. The table doesn't own its listeners.
class EventHandlers {
 public:
  // Calls `handler` for every T, and for every object of a class derived from T, while the returned Subscription
  // exists. The handler takes a T&, or a std::shared_ptr<T> to keep the object, or nothing.
  template <Described T, class Handler>
  [[nodiscard]] Subscription AddHandler(Handler handler) {
    return AddHandler(T::Description(), Adapt<T>(std::move(handler)));
  }

  // Calls the listeners of the event's own class, then those of each base class; within a class, the newest one first.
  // Listeners that are added during the call only get the next event, and removed ones aren't called any more. If one
  // throws, that is logged, and the others are still called. A listener may dispatch events itself, or destroy this
  // table. Returns whether any listener was called.
  bool DispatchEvent(ObjectPtr event) const;

  void Clear();

  // A handler that takes an object of any class. Adapt() converts a handler for the class T to this type, so that it
  // can be passed to functions that aren't templates.
  using AnyHandler = std::function<void(const ObjectPtr&)>;
  [[nodiscard]] Subscription AddHandler(const ClassInfo& type, AnyHandler handler);
  template <class T, class Handler>
  static AnyHandler Adapt(Handler handler) {
    return [handler = std::move(handler)]([[maybe_unused]] const ObjectPtr& event) mutable {
      if constexpr (std::invocable<Handler&>) {
        handler();
      } else if constexpr (std::invocable<Handler&, T&>) {
        handler(static_cast<T&>(*event));
      } else {
        handler(std::static_pointer_cast<T>(event));
      }
    };
  }

 private:
  struct Listener;
  using Listeners = std::vector<std::weak_ptr<Listener>>;

  // The newest listener is the first. The vector is replaced instead of changed, so that a dispatch can go through it
  // without copying it.
  std::shared_ptr<const Listeners> listeners;
};

}  // namespace client::core
