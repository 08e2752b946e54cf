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

// How push messages reach the user's device.
struct RegisterDeviceForPushNotifications final : NetworkMessageEvent {
  std::string deviceType;
  std::string deviceID;

  DESCRIBED(RegisterDeviceForPushNotifications);
};

// The user's notifications as the game server keeps them: it sends each new one at once. They are forgotten with the
// session, and asked for again with the next one.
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
