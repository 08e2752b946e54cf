#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/online/web/notification.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::online {

// The source of the user's notifications, in the order in which they arrived. They are also acknowledged here. Answered
// ones are kept, so that they stay answered if the service sends them again. The version changes whenever the list of
// pending notifications does.
class INotificationsSource : public IVersionedModel, public IAsyncData {
 public:
  // Returns true for notifications that are acknowledged at once and never listed.
  using Predicate = std::function<bool(const Notification&)>;

  bool Initialized() const override { return initialized; }
  std::uint64_t Version() const override { return version; }

  // Returns the notifications that wait for an answer. Throws until the first list has arrived.
  std::vector<NotificationPtr> All() const;
  // Returns all known notifications, including the answered ones.
  const std::vector<NotificationPtr>& Known() const { return known; }
  bool IsPending(const NotificationPtr& notification) const;
  // Call this when the user has answered a notification, or if it needs no answer. Reports that to the service and
  // returns true; returns false and sends nothing if the notification wasn't pending.
  bool Acknowledge(NotificationPtr notification);
  // Acknowledges all pending notifications in one request.
  void AcknowledgeAll();

 protected:
  explicit INotificationsSource(Predicate autoAcknowledge) : autoAcknowledge(std::move(autoAcknowledge)) {}

  virtual void tellAcknowledged(const Notification& notification) = 0;
  virtual void tellAllAcknowledged() = 0;

  // `list` contains all notifications that are pending at the service. Pending notifications that aren't in `list` are
  // removed here, because they were probably answered on another device. If one was missing only because it is newer
  // than `list`, it comes back with the next list.
  void takeList(const std::vector<NotificationPtr>& list);
  void add(const NotificationPtr& notification);
  void clear();

  bool initialized = false;
  const Predicate autoAcknowledge;

 private:
  std::vector<NotificationPtr> known;
  std::uint64_t version = 0;
};

// The component through which everybody reads and acknowledges notifications, whatever their source.
class Notifications final : public Component, public IVersionedModel, public IAsyncData {
 public:
  // Returns the component in the scenes. Throws if there is none.
  static Notifications& Find();

  // Called at start-up. Without a source there are no notifications, and Request() does nothing.
  void SetSource(std::unique_ptr<INotificationsSource> newSource) { source = std::move(newSource); }

  void Request() override {
    if (source) source->Request();
  }
  bool Initialized() const override { return source && source->Initialized(); }
  std::uint64_t Version() const override { return source ? source->Version() : 0; }

  // These call the source of the notifications, and throw if there is none. All() and AcknowledgeAll() also throw until
  // its first list has arrived.
  std::vector<NotificationPtr> All() const { return current().All(); }
  const std::vector<NotificationPtr>& Known() const { return current().Known(); }
  bool IsPending(const NotificationPtr& notification) const { return current().IsPending(notification); }
  bool Acknowledge(NotificationPtr notification) { return current().Acknowledge(std::move(notification)); }
  void AcknowledgeAll() { current().AcknowledgeAll(); }

  RECORD(Notifications);

 private:
  void onDestroy() override { source = nullptr; }
  INotificationsSource& current() const;

  std::unique_ptr<INotificationsSource> source;
};

}  // namespace client::online
