#pragma once

#include <string>
#include <utility>

#include "client/core/events/event_handlers.h"
#include "client/online/online.h"

namespace client::online {

// A message that is nothing but its name: {"name": "GetDeckList", "value": null}.
struct SimpleMessage final : Object {
  explicit SimpleMessage(std::string name) : name(std::move(name)) {}

  std::string name;

  DESCRIBED(SimpleMessage);
};

// A conversation with a server or with a match in this process. Write() sends a message to the other side, and the
// listeners get the messages that come from there.
class ISessionWriter {
 public:
  virtual ~ISessionWriter() = default;

  virtual void Write(ObjectPtr message) = 0;
  virtual void WriteSimpleMessage(std::string name);

  // Calls `listener` with every T while the returned Subscription exists. See EventHandlers for its possible
  // parameters, and for the order of the calls.
  template <Described T, class Listener>
  [[nodiscard]] Subscription AddListener(Listener listener) {
    return Listeners().AddHandler<T>(std::move(listener));
  }
  // Returns the listeners for incoming messages. A class without listeners of its own returns those of the
  // SessionProvider.
  virtual EventHandlers& Listeners() = 0;
};

}  // namespace client::online
