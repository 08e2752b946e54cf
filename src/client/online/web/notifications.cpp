#include "client/online/web/notifications.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/commands/finder.h"
#include "runtime/log.h"

namespace client::online {
namespace {

constexpr char notInitialized[] = "Notifications not initialized!";

}  // namespace

const std::vector<NotificationPtr>& INotificationsSource::All() const {
  if (!initialized) throw std::logic_error(notInitialized);
  return pending;
}

bool INotificationsSource::Acknowledge(NotificationPtr notification) {
  if (!std::erase(pending, notification)) return false;
  ++version;
  tellAcknowledged(*notification);
  return true;
}

void INotificationsSource::AcknowledgeAll() {
  if (All().empty()) return;
  pending.clear();
  ++version;
  tellAllAcknowledged();
}

void INotificationsSource::takeList(const std::vector<NotificationPtr>& list) {
  if (std::erase_if(pending, [&](const NotificationPtr& known) {
        return std::ranges::none_of(list, [&](const NotificationPtr& named) {
          return named && named->NotificationID == known->NotificationID;
        });
      }))
    ++version;
  for (const NotificationPtr& notification : list) add(notification);
  if (!std::exchange(initialized, true)) ++version;
}

void INotificationsSource::add(const NotificationPtr& notification) {
  // Without an id it could never be acknowledged.
  if (!notification || !notification->NotificationID) return;
  if (autoAcknowledge && autoAcknowledge(*notification)) return tellAcknowledged(*notification);
  if (!processed.insert(notification->NotificationID).second) return;
  if (!notification->Payload())
    LogWarning("Notification {} carries no message that is known here.", notification->NotificationID.ToString());
  pending.push_back(notification);
  ++version;
}

void INotificationsSource::clear() {
  if (!pending.empty()) ++version;
  pending.clear();
  processed.clear();
}

Notifications& Notifications::Find() { return Finder::FindOrThrow<Notifications>(); }

INotificationsSource& Notifications::current() const {
  if (!source) throw std::logic_error(notInitialized);
  return *source;
}

DESCRIBE_RECORD(Notifications, void)

}  // namespace client::online
