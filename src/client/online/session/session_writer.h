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

// The other side of a conversation, be it a server or a match in this process: what is written goes there, and what
// comes from there reaches the listeners.
class ISessionWriter {
 public:
  virtual ~ISessionWriter() = default;

  virtual void Write(ObjectPtr message) = 0;
  virtual void WriteSimpleMessage(std::string name);

  // `listener` hears every T for as long as the answer is held. Its forms and its turn are those of EventHandlers.
  template <Described T, class Listener>
  [[nodiscard]] Subscription AddListener(Listener listener) {
    return Listeners().AddHandler<T>(std::move(listener));
  }
  // A writer that passes its listeners on to the hub answers with the hub's.
  virtual EventHandlers& Listeners() = 0;
};

}  // namespace client::online
