#pragma once

#include "client/menus/menus.h"
#include "client/online/web/notification.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

// Whether this is the moment to bring it up. What concerns a live game can't wait, and also comes over a match or its
// results; all else waits for the menus. Nothing comes into a waiting room, or over the settings.
bool MayPresent(const Notification& notification);

// The service that calls the user back to their online games. It presents their notifications, one at a time and in the
// order of their coming. One that has to wait, or that this program doesn't know, stays pending and keeps no other from
// being presented.
class KavonNotifications final : public Component {
 public:
  RECORD(KavonNotifications);

 private:
  void onUpdate() override;

  RoutineHandle flow;
};

}  // namespace client::menus
