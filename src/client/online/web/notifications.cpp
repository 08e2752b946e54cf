/*
 * Keeps the list of known notifications and counts a version up when the pending ones change. A
 * derived source passes in whole lists through takeList() and single arrivals through add(), which
 * also handles each list item. Acknowledging marks a notification here first and then lets the
 * derived source tell the service. The component forwards its calls to the one source it owns.
 */
#include "client/online/web/notifications.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <stdexcept>
#include <utility>

#include "client/core/data/most_listed.h"
#include "foundation/commands/finder.h"
#include "foundation/util/ordered_map.h"
#include "runtime/log.h"

namespace client::online {
namespace {

constexpr char notInitialized[] = "Notifications not initialized!";

}  // namespace

std::vector<NotificationPtr> INotificationsSource::All() const {
  if (!initialized) throw std::logic_error(notInitialized);
  std::vector<NotificationPtr> pending;
  std::ranges::copy_if(known, std::back_inserter(pending), std::not_fn(&Notification::IsAnswered));
  return pending;
}

bool INotificationsSource::IsPending(const NotificationPtr& notification) const {
  // Compares pointers, not IDs: another object with the same ID isn't pending.
  return !notification->IsAnswered() && std::ranges::count(known, notification);
}

bool INotificationsSource::Acknowledge(NotificationPtr notification) {
  if (!IsPending(notification)) return false;
  // Marked before the service is told, so a second call for the same notification returns false
  // and sends nothing.
  notification->State = NoticeState::Answered;
  ++version;
  tellAcknowledged(*notification);
  return true;
}

void INotificationsSource::AcknowledgeAll() {
  const std::vector<NotificationPtr> pending = All();
  if (pending.empty()) return;
  for (const NotificationPtr& each : pending) each->State = NoticeState::Answered;
  ++version;
  tellAllAcknowledged();
}

void INotificationsSource::takeList(const std::vector<NotificationPtr>& list) {
  OrderedSet<foundation::NotificationID> named;
  for (const NotificationPtr& notification : list)
    if (notification) named.insert(notification->NotificationID);
  // Answered notifications stay even if the list lacks them, because add() needs them to recognize
  // a repeat.
  const auto isGone = [&](const NotificationPtr& each) {
    return !each->IsAnswered() && !named.contains(each->NotificationID);
  };
  if (std::erase_if(known, isGone)) ++version;
  for (const NotificationPtr& notification : list) add(notification);
  // The first list raises the version even if it is empty, so that observers notice the change
  // from "not loaded" to "nothing pending".
  if (!std::exchange(initialized, true)) ++version;
}

void INotificationsSource::add(const NotificationPtr& notification) {
  // Without an id it could never be acknowledged.
  if (!notification || !notification->NotificationID) return;
  // This comes before the search for duplicates, and the notification isn't stored, so the service
  // is told again each time it sends it.
  if (autoAcknowledge && autoAcknowledge(*notification)) return tellAcknowledged(*notification);
  // Answered ones match too, so a repeat doesn't become pending again.
  if (std::ranges::count(known, notification->NotificationID, &Notification::NotificationID)) return;
  // Drops the oldest entry, answered or not, to keep the size at MostListed.
  if (known.size() == MostListed) known.erase(known.begin());
  if (!notification->Payload())
    LogWarning("Notification {} carries no message that is known here.", notification->NotificationID.ToString());
  known.push_back(notification);
  ++version;
}

void INotificationsSource::clear() {
  // `initialized` stays true, so All() then returns an empty list instead of throwing.
  if (std::ranges::any_of(known, std::not_fn(&Notification::IsAnswered))) ++version;
  known.clear();
}

Notifications& Notifications::Find() { return Finder::FindOrThrow<Notifications>(); }

INotificationsSource& Notifications::current() const {
  if (!source) throw std::logic_error(notInitialized);
  return *source;
}

DESCRIBE_RECORD(Notifications, void)

}  // namespace client::online
