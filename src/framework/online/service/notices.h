#pragma once

#include <string>
#include <vector>

#include "client/online/web/notifications.h"
#include "foundation/json/sound_list.h"
#include "framework/online/online.h"
#include "runtime/event.h"

namespace client::online {
class SessionProvider;
}

namespace framework::online {

struct GetNotifications final : NetworkMessageEvent {
  DESCRIBED(GetNotifications);
};

struct NotificationsRequested final : NetworkMessageEvent {
  SoundList<NotificationPtr> notificationList;

  DESCRIBED(NotificationsRequested);
};

struct AcknowledgeNotification final : NetworkMessageEvent {
  foundation::NotificationID notificationID;

  DESCRIBED(AcknowledgeNotification);
};

// Tells the server how to send push messages to the user's device.
struct RegisterDeviceForPushNotifications final : NetworkMessageEvent {
  std::string deviceType;
  std::string deviceID;

  DESCRIBED(RegisterDeviceForPushNotifications);
};

// The notifications that the game server keeps for the user. It sends each new one at once. They are forgotten when the
// session ends, and requested again in the next one.
class DroskNotificationsSource final : public INotificationsSource {
 public:
  explicit DroskNotificationsSource(SessionProvider& hub, Predicate autoAcknowledge = {});

  void Request() override;

 private:
  void tellAcknowledged(const Notification& notification) override;
  void tellAllAcknowledged() override;
  void write(ObjectPtr message);

  const Ref<SessionProvider> hub;
  bool requested = false;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
