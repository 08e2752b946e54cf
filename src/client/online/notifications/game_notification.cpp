#include "client/online/notifications/game_notification.h"

#include <stdexcept>

#include "foundation/json/json.h"

namespace client::online {

void GameNotification::Consume() {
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

DESCRIBE(GameNotification::ConsumeEvent, KVLEvent)
DESCRIBE(GameNotification::ActivateEvent, KVLEvent)
DESCRIBE(NetworkNotificationMessage, NetworkMessageEvent, MEMBER(behaviorType, "behaviorType"))

}  // namespace client::online
