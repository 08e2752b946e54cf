#pragma once

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "client/online/sockets/platform_messages.h"
#include "runtime/event.h"

namespace client::online {

// Passes the messages of a PlatformWebSocket to the handlers for exactly their class, in the order in which the
// handlers were added.
class TypedMessageDispatcher {
 public:
  // Calls `handler` for each T while the returned Subscription and the dispatcher exist.
  template <class T>
  [[nodiscard]] Subscription AddHandler(std::function<void(const T&)> handler) {
    return addHandler(typeid(T), [handler = std::move(handler)](const TypedMessage& message) {
      handler(static_cast<const T&>(message));
    });
  }

  // If a handler throws, that is logged and the next one is called. If a handler destroys the dispatcher, no further
  // one is called.
  void Dispatch(const TypedMessage& message);

 private:
  using Handlers = Event<const TypedMessage&>;

  Subscription addHandler(std::type_index type, Handlers::Handler handler);

  std::unordered_map<std::type_index, Handlers> handlers;
  std::shared_ptr<void> alive = std::make_shared<bool>();
};

}  // namespace client::online
