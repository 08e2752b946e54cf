#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace runtime {

// Stands for a subscription, for example to an Event. The subscriber holds it; destroying it ends the subscription at
// once.
using Subscription = std::shared_ptr<void>;

// Something that others can listen to. It owns none of its listeners.
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  // Calls `handler` at each Raise() while the returned Subscription exists.
  [[nodiscard]] Subscription Listen(Handler handler) {
    std::erase_if(listeners, [](const auto& listener) { return listener.expired(); });
    const auto listener = std::make_shared<Listener>(std::move(handler));
    listeners.push_back(listener);
    // A Raise() that is running keeps its listener alive even after the subscription has ended. This flag prevents
    // further calls.
    return Subscription(listener.get(), [listener](void*) { listener->listening = false; });
  }

  // Calls the listeners in the order in which they subscribed. One that subscribes during the call is first called by
  // the next Raise(), and one that unsubscribes isn't called any more. A listener may even destroy the event. An
  // exception from a listener comes out of this call.
  void Raise(Args... args) const {
    if (listeners.empty()) return;
    for (const auto& each : std::vector(listeners))
      if (const std::shared_ptr<Listener> listener = each.lock(); listener && listener->listening)
        listener->handler(args...);
  }

  bool HasListeners() const {
    return std::ranges::any_of(listeners, [](const auto& listener) { return !listener.expired(); });
  }

  // Ends all subscriptions.
  void Clear() { listeners.clear(); }

 private:
  struct Listener {
    explicit Listener(Handler handler) : handler(std::move(handler)) {}
    Handler handler;
    bool listening = true;
  };

  std::vector<std::weak_ptr<Listener>> listeners;
};

}  // namespace runtime
