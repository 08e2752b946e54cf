#pragma once

#include "client/menus/menus.h"
#include "client/online/web/notification.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

// Returns whether the notification may be shown now. A call to a live game can't wait, so it also appears over a match
// or its results. All others wait for the menus. None appears in a waiting room or over the settings.
bool MayPresent(const Notification& notification);

// The service that calls the user back to their online games. It shows the notifications one at a time, in the order in
// which they arrived. A notification that has to wait, or that this program doesn't know, stays pending and doesn't
// hold up the others. After many notifications in a short time, the next ones wait for a while.
class KavonNotifications final : public Component {
 public:
  // Counts a shown notification toward the limit.
  void Count(const Notification& notification) { limitFor(notification).Count(); }

  RECORD(KavonNotifications);

 private:
  void onUpdate() override;
  RateLimit& limitFor(const Notification& notification);

  RoutineHandle flow;
  RateLimit calls, news;  // `calls` is for notifications that the user is needed in a live game, `news` for all others
};

}  // namespace client::menus
