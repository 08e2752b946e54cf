/*
 * Builds a notification from its ID, type and message text, and maps its fields to JSON so that
 * reading one also parses its message.
 */
#include "client/online/web/notification.h"

#include <utility>

#include "foundation/json/value.h"

namespace client::online {

Notification::Notification(foundation::NotificationID id, NotificationTypes type, std::string rawPayload)
    : NotificationID(id), NotificationType(type) {
  setRawPayload(std::move(rawPayload));
}

// `payload` is derived from this text, so the two must change together, or PayloadAs() would
// return an outdated message.
void Notification::setRawPayload(std::string text) {
  rawPayload = std::move(text);
  Value read;
  JSON::TryDeserialize(rawPayload, read);
  payload = read.AsObject<NetworkMessageEvent>();
}

// clang-format off
DESCRIBE(Notification, NetworkMessageEvent,
         MEMBER(NotificationID, "notificationID"),
         PROPERTY(RawPayload, setRawPayload, "payload"),
         MEMBER(NotificationType, "notificationType"))
// clang-format on

}  // namespace client::online
