#pragma once

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "client/online/sockets/platform_messages.h"
#include "runtime/event.h"

namespace client::online {

// Hands the messages of a platform socket to those who listen for their very class, in the order in which these came.
class TypedMessageDispatcher {
 public:
  // `handler` gets each T for as long as the answer is held and the dispatcher lives.
  template <class T>
  [[nodiscard]] Subscription AddHandler(std::function<void(const T&)> handler) {
    return addHandler(typeid(T), [handler = std::move(handler)](const TypedMessage& message) {
      handler(static_cast<const T&>(message));
    });
  }

  // A handler that throws is logged, and the next one is called. After one that destroys the dispatcher, none is.
  void Dispatch(const TypedMessage& message);

 private:
  using Handlers = Event<const TypedMessage&>;

  Subscription addHandler(std::type_index type, Handlers::Handler handler);

  std::unordered_map<std::type_index, Handlers> handlers;
  std::shared_ptr<void> alive = std::make_shared<bool>();
};

}  // namespace client::online
