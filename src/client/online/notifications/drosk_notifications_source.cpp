#include "client/online/notifications/drosk_notifications_source.h"

#include <memory>
#include <utility>

#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"

namespace client::online {

// clang-format off
DESCRIBE(GetNotifications, NetworkMessageEvent)
DESCRIBE(NotificationsRequested, NetworkMessageEvent,
         MEMBER(notificationList, "notificationList"))
DESCRIBE(AcknowledgeNotification, NetworkMessageEvent,
         MEMBER(notificationID, "notificationID"))
// clang-format on

DroskNotificationsSource::DroskNotificationsSource(SessionProvider& hub, AutoAcknowledge autoAcknowledge)
    : NotificationsSource(std::move(autoAcknowledge)), hub(hub) {
  listening = {hub.AddListener<NotificationsRequested>([this](NotificationsRequested& answer) {
                 loading = false;
                 takeList(answer.notificationList);
               }),
               hub.AddListener<Notification>([this](const NotificationPtr& notification) {
                 if (Initialized()) takeList({notification});
               }),
               hub.AddListener<SessionProvider::Disconnected>([this] {
                 loading = false;
                 forgetNotifications();
                 setInitialized(false);
               })};
}

void DroskNotificationsSource::Request() {
  if (Initialized() || loading) return;
  hub.Write(std::make_shared<GetNotifications>());
  loading = true;
}

void DroskNotificationsSource::sendAcknowledgement(const Notification& notification) {
  const auto message = std::make_shared<AcknowledgeNotification>();
  message->notificationID = notification.NotificationID;
  hub.Write(message);
}

void DroskNotificationsSource::sendAcknowledgementOfAll() { hub.WriteSimpleMessage("AcknowledgeAllNotifications"); }

}  // namespace client::online
