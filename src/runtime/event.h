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
    std::erase_if(handlers, [](const auto& listener) { return listener.expired(); });
    auto kept = std::make_shared<Handler>(std::move(handler));
    handlers.push_back(kept);
    return kept;
  }

  // Calls the listeners in the order in which they came. One that comes during the call waits for the next, one that
  // leaves is not called any more, and the event itself may be destroyed by a listener. What a listener throws comes
  // out of this call.
  void Raise(Args... args) const {
    if (handlers.empty()) return;
    for (const auto& listener : std::vector(handlers))
      if (const std::shared_ptr<Handler> handler = listener.lock()) (*handler)(args...);
  }

  bool HasListeners() const {
    return std::ranges::any_of(handlers, [](const auto& listener) { return !listener.expired(); });
  }

  // Ends the listening of all.
  void Clear() { handlers.clear(); }

 private:
  std::vector<std::weak_ptr<Handler>> handlers;
};

}  // namespace runtime
