#include "client/online/notifications/notifications_source.h"

#include <stdexcept>

#include "runtime/log.h"

namespace client::online {

const std::vector<NotificationPtr>& NotificationsSource::All() const {
  requireInitialized();
  return pending;
}

bool NotificationsSource::Acknowledge(NotificationPtr notification) {
  requireInitialized();
  if (!std::erase(pending, notification)) return false;
  markDirty();
  sendAcknowledgement(*notification);
  return true;
}

void NotificationsSource::AcknowledgeAll() {
  requireInitialized();
  if (pending.empty()) return;
  pending.clear();
  markDirty();
  sendAcknowledgementOfAll();
}

void NotificationsSource::takeList(const std::vector<NotificationPtr>& list) {
  for (const NotificationPtr& notification : list) {
    // Without an id it could never be acknowledged.
    if (!notification || !notification->NotificationID) continue;
    if (autoAcknowledge && autoAcknowledge(*notification)) {
      sendAcknowledgement(*notification);
    } else if (processed.insert(notification->NotificationID).second) {
      if (!notification->Payload())
        LogWarning("Notification {} carries no message that is known here.", notification->NotificationID.ToString());
      pending.push_back(notification);
      markDirty();
    }
  }
  setInitialized(true);
}

void NotificationsSource::forgetNotifications() {
  if (!pending.empty()) markDirty();
  pending.clear();
  processed.clear();
}

void NotificationsSource::setInitialized(bool value) {
  if (std::exchange(initialized, value) != value) markDirty();
}

void NotificationsSource::requireInitialized() const {
  if (!initialized) throw std::logic_error("Notifications not initialized!");
}

}  // namespace client::online
