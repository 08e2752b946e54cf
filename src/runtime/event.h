#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace runtime {

// Keeps a listener listening. Whoever listens holds it: dropping it ends the listening, at once.
using Subscription = std::shared_ptr<void>;

// Something that others can listen to. It owns none of its listeners.
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  // `handler` is called at each Raise() for as long as the answer is held.
  [[nodiscard]] Subscription Listen(Handler handler) {
    std::erase_if(listeners, [](const auto& listener) { return listener.expired(); });
    const auto listener = std::make_shared<Listener>(std::move(handler));
    listeners.push_back(listener);
    // A call that is under way keeps the listener alive, so it has to know by itself that nobody listens any more.
    return Subscription(listener.get(), [listener](void*) { listener->listening = false; });
  }

  // Calls the listeners in the order in which they came. One that comes during the call waits for the next, one that
  // leaves is not called any more, and the event itself may be destroyed by a listener. What a listener throws comes
  // out of this call.
  void Raise(Args... args) const {
    if (listeners.empty()) return;
    for (const auto& each : std::vector(listeners))
      if (const std::shared_ptr<Listener> listener = each.lock(); listener && listener->listening)
        listener->handler(args...);
  }

  bool HasListeners() const {
    return std::ranges::any_of(listeners, [](const auto& listener) { return !listener.expired(); });
  }

  // Ends the listening of all.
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
