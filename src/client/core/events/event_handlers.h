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

// Listeners by the class of what they want to hear: events or messages, described with DESCRIBED and DESCRIBE. It owns
// none of its listeners.
class EventHandlers {
 public:
  // `handler` hears of every T, and of what derives from T, for as long as the answer is held. It takes a T&, or a
  // std::shared_ptr<T> to keep it, or nothing.
  template <Described T, class Handler>
  [[nodiscard]] Subscription AddHandler(Handler handler) {
    return AddHandler(T::Description(), Adapt<T>(std::move(handler)));
  }

  // Calls the listeners of the event's own class, then those of each base; within a class the one that came last is
  // first. One that comes during the call waits for the next event, one that leaves is not called any more, one that
  // throws is logged. A listener may dispatch again, or destroy this table. Answers whether anybody listened.
  bool DispatchEvent(ObjectPtr event) const;

  void Clear();

  // For those who keep tables of their own behind a function that is no template.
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

  // The newest first. Replaced, never changed, so that a dispatch walks its own without copying it.
  std::shared_ptr<const Listeners> listeners;
};

}  // namespace client::core
