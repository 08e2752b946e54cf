#include "client/online/notifications/notifications.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"

namespace client::online {

Notifications& Notifications::Find() { return Finder::FindOrThrow<Notifications>(); }

NotificationPtr Notifications::TryGet(const NotificationID& id) const {
  const auto found = std::ranges::find(All(), id, &Notification::NotificationID);
  return found == All().end() ? nullptr : *found;
}

bool Notifications::Acknowledge(const NetworkMessageEvent& payload) {
  const auto found = std::ranges::find(All(), &payload, [](const auto& each) { return each->Payload().get(); });
  return found != All().end() && Acknowledge(*found);
}

NotificationsSource& Notifications::theSource() const {
  if (!source) throw std::logic_error("Notifications have no source.");
  return *source;
}

DESCRIBE_RECORD(Notifications, void)

}  // namespace client::online
