/*
 * Keeps one event per message class and raises only the one for a message's runtime type.
 */
#include "client/online/sockets/typed_message_dispatcher.h"

#include "runtime/log.h"

namespace client::online {

Subscription TypedMessageDispatcher::addHandler(std::type_index type, Handlers::Handler handler) {
  return handlers[type].Listen(
      [handler = std::move(handler), present = std::weak_ptr(alive)](const TypedMessage& message) {
        // `alive` expires with the dispatcher, so handlers left in a running Raise are skipped.
        if (!present.expired()) CatchAndLog([&] { handler(message); });
      });
}

void TypedMessageDispatcher::Dispatch(const TypedMessage& message) {
  if (const auto found = handlers.find(typeid(message)); found != handlers.end()) found->second.Raise(message);
}

}  // namespace client::online
