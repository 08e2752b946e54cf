#pragma once

#include "client/menus/menus.h"
#include "client/online/web/notification.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

// Whether this is the moment to bring it up. What concerns a live game can't wait, and also comes over a match or its
// results; all else waits for the menus. Nothing comes into a waiting room, or over the settings.
bool MayPresent(const Notification& notification);

// The service that calls the user back to their online games. It presents their notifications, one at a time and in the
// order of their coming. One that has to wait, or that this program doesn't know, stays pending and keeps no other from
// being presented. After some in a row the others wait for a while.
class KavonNotifications final : public Component {
 public:
  // One of them stands on the screen.
  void Count(const Notification& notification) { limitFor(notification).Count(); }

  RECORD(KavonNotifications);

 private:
  void onUpdate() override;
  RateLimit& limitFor(const Notification& notification);

  RoutineHandle flow;
  RateLimit calls, news;  // to live games, and all else
};

}  // namespace client::menus
