#include "client/core/events/event_bus.h"

#include <map>
#include <stdexcept>

#include "runtime/scene_object.h"

namespace client::core {
namespace {

// The listeners of one event source. Their Subscriptions share the ownership of this object. When the last Subscription
// is dropped, this object is destroyed and removes itself from the bus.
struct SourceListeners {
  using Bus = std::map<EventSource, std::weak_ptr<SourceListeners>>;
  // Never destroyed: a subscription may be dropped at any time, also after main().
  static Bus& OnBus() {
    static Bus& bus = *new Bus;
    return bus;
  }

  explicit SourceListeners(EventSource source) : source(std::move(source)) {}
  ~SourceListeners() { OnBus().erase(source); }

  EventSource source;
  EventHandlers handlers;
};

void tellListeners(const EventSource& source, const std::shared_ptr<KVLEvent>& event) {
  event->Source = source;
  const SourceListeners::Bus& bus = SourceListeners::OnBus();
  if (const auto found = bus.find(source); found != bus.end()) found->second.lock()->handlers.DispatchEvent(event);
}

}  // namespace

EventSource::EventSource(const SceneObject& sender)
    : identity(sender.InstanceId(), 0), object(const_cast<SceneObject*>(&sender)), isSceneObject(true) {}

Subscription AddListener(const EventSource& source, const ClassInfo& type, EventHandlers::AnyHandler handler) {
  std::weak_ptr<SourceListeners>& place = SourceListeners::OnBus()[source];
  std::shared_ptr<SourceListeners> listeners = place.lock();
  if (!listeners) place = listeners = std::make_shared<SourceListeners>(source);
  return std::make_shared<std::pair<Subscription, Subscription>>(
      listeners, listeners->handlers.AddHandler(type, std::move(handler)));
}

void DispatchEvent(const EventSource& source, const std::shared_ptr<KVLEvent>& event) {
  const auto* bubble = dynamic_cast<const BubbleEvent*>(event.get());
  const SceneObject* reached = source.AsSceneObject();
  if (bubble && !source.IsSceneObject()) throw std::invalid_argument("Source of BubbleEvent must be a transform.");

  const EventSource earlier = event->Source;
  tellListeners(source, event);
  while (bubble && bubble->IsBubbling() && reached && !reached->Destroyed() && reached->Parent()) {
    reached = reached->Parent();
    tellListeners(*reached, event);
  }
  if (earlier) event->Source = earlier;
}

DESCRIBE(KVLEvent, void)
DESCRIBE(BubbleEvent, KVLEvent)

}  // namespace client::core
