#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_set>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/online/web/notification.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::online {

// Where the user's pending notifications come from, in the order of their coming, and where they are acknowledged. Each
// is listed once: one that was acknowledged doesn't come back when it is named again. Its version moves whenever the
// list does.
class INotificationsSource : public IVersionedModel, public IAsyncData {
 public:
  // Those for which it answers true are acknowledged at once, and never listed.
  using Predicate = std::function<bool(const Notification&)>;

  bool Initialized() const override { return initialized; }
  std::uint64_t Version() const override { return version; }

  // Throws until the first list has come.
  const std::vector<NotificationPtr>& All() const;
  // Takes it off the list and tells the service. Answers whether it was pending; if not, nothing is sent.
  bool Acknowledge(NotificationPtr notification);
  // The same for all of them, in one request.
  void AcknowledgeAll();

 protected:
  explicit INotificationsSource(Predicate autoAcknowledge) : autoAcknowledge(std::move(autoAcknowledge)) {}

  virtual void tellAcknowledged(const Notification& notification) = 0;
  virtual void tellAllAcknowledged() = 0;

  // `list` is all that is pending: what it doesn't name has been dealt with on another device.
  void takeList(const std::vector<NotificationPtr>& list);
  void add(const NotificationPtr& notification);
  // Forgets also which it has known.
  void clear();

  bool initialized = false;
  const Predicate autoAcknowledge;

 private:
  std::vector<NotificationPtr> pending;
  std::unordered_set<NotificationID> processed;
  std::uint64_t version = 0;
};

// The service of the scenes through which everybody reads and acknowledges notifications, wherever they come from.
class Notifications final : public Component, public IVersionedModel, public IAsyncData {
 public:
  // That of the scenes. Throws when there is none.
  static Notifications& Find();

  // For start-up. Until it is called there are none, and none are asked for.
  void SetSource(std::unique_ptr<INotificationsSource> newSource) { source = std::move(newSource); }

  void Request() override {
    if (source) source->Request();
  }
  bool Initialized() const override { return source && source->Initialized(); }
  std::uint64_t Version() const override { return source ? source->Version() : 0; }

  // As the source has them. These throw until the first list has come.
  const std::vector<NotificationPtr>& All() const { return current().All(); }
  bool Acknowledge(NotificationPtr notification) { return current().Acknowledge(std::move(notification)); }
  void AcknowledgeAll() { current().AcknowledgeAll(); }

  RECORD(Notifications);

 private:
  void onDestroy() override { source = nullptr; }
  INotificationsSource& current() const;

  std::unique_ptr<INotificationsSource> source;
};

}  // namespace client::online
