/*
 * Mirrors the user's notifications from the game server. Listeners on the session request the
 * list, take it over, add notifications that are pushed later and clear everything at the end of
 * the session. Acknowledgements go the other way, through write(), which sends only during a
 * session.
 */
#include "framework/online/service/notices.h"

#include <memory>
#include <utility>

#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"

namespace framework::online {

DroskNotificationsSource::DroskNotificationsSource(SessionProvider& server, Predicate toAcknowledge)
    : INotificationsSource(std::move(toAcknowledge)), hub(&server) {
  listening = {server.AddListener<SessionProvider::Connected>([this] {
                 // `requested` is never reset, so one call of Request() is enough for all later
                 // sessions.
                 if (requested) write(std::make_shared<GetNotifications>());
               }),
               server.AddListener<SessionProvider::Disconnected>([this] {
                 clear();
                 // From here on, pushed notifications are ignored until the source is initialized
                 // again.
                 initialized = false;
               }),
               server.AddListener<NotificationsRequested>([this](const NotificationsRequested& answer) {
                 // When a single notification arrives, the session also delivers the message inside it. For the
                 // notifications of a list, this has to be done here.
                 for (const NotificationPtr& each : answer.notificationList)
                   if (each && each->Payload() && autoAcknowledge && autoAcknowledge(*each))
                     hub->DispatchOfflineMessage(each->Payload());
                 takeList(answer.notificationList);
               }),
               server.AddListener<Notification>([this](const NotificationPtr& pushed) {
                 // Drops a notification that is pushed before the source is initialized.
                 if (initialized) add(pushed);
               })};
}

void DroskNotificationsSource::Request() {
  // Without a session this only records the request, and the listener for Connected sends it
  // later. A second call sends nothing, because exchange() then returns true.
  if (!std::exchange(requested, true) && hub->Initialized()) write(std::make_shared<GetNotifications>());
}

void DroskNotificationsSource::tellAcknowledged(const Notification& notification) {
  const auto message = std::make_shared<AcknowledgeNotification>();
  message->notificationID = notification.NotificationID;
  write(message);
}

void DroskNotificationsSource::tellAllAcknowledged() {
  // This message has no fields, so its name is enough and it needs no type of its own.
  write(std::make_shared<SimpleMessage>("AcknowledgeAllNotifications"));
}

void DroskNotificationsSource::write(ObjectPtr message) {
  // Without a session the message is dropped, not kept for the next one.
  if (hub && hub->Initialized()) hub->Write(std::move(message));
}

DESCRIBE(GetNotifications, NetworkMessageEvent)
DESCRIBE(NotificationsRequested, NetworkMessageEvent, MEMBER(notificationList, "notificationList"))
DESCRIBE(AcknowledgeNotification, NetworkMessageEvent, MEMBER(notificationID, "notificationID"))
DESCRIBE(RegisterDeviceForPushNotifications, NetworkMessageEvent, MEMBER(deviceType, "deviceType"),
         MEMBER(deviceID, "deviceID"))

}  // namespace framework::online
