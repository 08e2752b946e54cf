/*
 * Implements notifications that report their acceptance and their end through events, and the
 * queue in which alerts wait for a screen. Alerts leave the queue in the order in which they came,
 * and each change of the queue is reported with markDirty().
 */
#include "framework/online/service/alerts.h"

#include <stdexcept>
#include <utility>

#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"

namespace framework::online {

void GameNotification::Consume() {
  // The flag is set before the event is dispatched, so a listener that calls Consume() again
  // doesn't raise a second event.
  if (!std::exchange(consumed, true)) DispatchEvent(*this, ConsumeEvent());
}

void GameNotification::Activate() {
  if (!std::exchange(activated, true)) DispatchEvent(*this, ActivateEvent());
}

void NetworkNotificationMessage::Consume() const {
  if (!notification)
    throw std::logic_error("Attempted to consume a notification, but there was no associated notification.");
  notification->Consume();
}

std::shared_ptr<Alert> AlertQueue::Dequeue() {
  // Copies the pointer, because Peek() returns a reference into the queue, which pop_front()
  // invalidates. Peek() also throws if the queue is empty, before pop_front() could run on it.
  std::shared_ptr<Alert> first = Peek();
  queue.pop_front();
  markDirty();
  return first;
}

void AlertQueue::Enqueue(std::shared_ptr<Alert> alert) {
  constexpr std::size_t most = 20;
  // With 20 alerts waiting, the new one is dropped and the older ones stay.
  if (queue.size() >= most) return;
  queue.push_back(std::move(alert));
  markDirty();
}

DESCRIBE(GameNotification::ConsumeEvent, KVLEvent)
DESCRIBE(GameNotification::ActivateEvent, KVLEvent)
DESCRIBE(GameNotification, Object, MEMBER(id, "id"), MEMBER(title, "title"), MEMBER(text, "text"))
DESCRIBE(NetworkNotificationMessage, NetworkMessageEvent, MEMBER(notification, "notification"),
         MEMBER(behaviorType, "behaviorType"))
DESCRIBE(ScenarioSuggested, NetworkNotificationMessage, MEMBER(scenarioID, "scenarioID"))
DESCRIBE_RECORD(AlertQueue, void)

}  // namespace framework::online
