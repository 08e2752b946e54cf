#include "client/core/events/event_handlers.h"

#include "runtime/log.h"

namespace client::core {

struct EventHandlers::Listener {
  const ClassInfo* type;
  AnyHandler handler;
  // Becomes false when the listener is removed. If its handler is running at that time, the object exists until the
  // handler returns, but the handler must not be called again.
  bool listening = true;
};

Subscription EventHandlers::AddHandler(const ClassInfo& type, AnyHandler handler) {
  const auto listener = std::make_shared<Listener>(Listener{&type, std::move(handler)});
  Listeners next{listener};
  if (listeners)
    for (const auto& earlier : *listeners)
      if (!earlier.expired()) next.push_back(earlier);
  listeners = std::make_shared<const Listeners>(std::move(next));
  return Subscription(listener.get(), [listener](void*) { listener->listening = false; });
}

bool EventHandlers::DispatchEvent(ObjectPtr event) const {
  const std::shared_ptr<const Listeners> present = listeners;
  if (!present) return false;
  bool heard = false;
  for (const ClassInfo* type = &event->Class(); type; type = type->base) {
    for (const auto& each : *present) {
      const std::shared_ptr<Listener> listener = each.lock();
      if (!listener || !listener->listening || listener->type != type) continue;
      heard = true;
      CatchAndLog([&] { listener->handler(event); });
    }
  }
  return heard;
}

void EventHandlers::Clear() {
  if (!listeners) return;
  for (const auto& each : *listeners)
    if (const std::shared_ptr<Listener> listener = each.lock()) listener->listening = false;
  listeners = nullptr;
}

}  // namespace client::core
