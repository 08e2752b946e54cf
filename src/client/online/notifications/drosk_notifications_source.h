#pragma once

#include <vector>

#include "client/online/notifications/notifications_source.h"
#include "runtime/event.h"

namespace client::online {

class SessionProvider;

struct GetNotifications : NetworkMessageEvent {
  DESCRIBED(GetNotifications);
};

struct NotificationsRequested : NetworkMessageEvent {
  std::vector<NotificationPtr> notificationList;

  DESCRIBED(NotificationsRequested);
};

struct AcknowledgeNotification : NetworkMessageEvent {
  NotificationID notificationID;

  DESCRIBED(AcknowledgeNotification);
};

// Gets notifications through the session with a game server: a list when it asks, and from then on each new one. When
// the session ends it forgets them all, and has to be asked again.
class DroskNotificationsSource final : public NotificationsSource {
 public:
  // The hub outlives it.
  explicit DroskNotificationsSource(SessionProvider& hub, AutoAcknowledge autoAcknowledge = {});

  // Throws without a session, and can then be called again.
  void Request() override;

 private:
  void sendAcknowledgement(const Notification& notification) override;
  void sendAcknowledgementOfAll() override;

  SessionProvider& hub;
  std::vector<Subscription> listening;
  bool loading = false;
};

}  // namespace client::online
