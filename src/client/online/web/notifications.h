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

// Where the user's notifications come from, in the order of their coming, and where they are acknowledged. It keeps one
// record for each, which is the notification itself: once answered, one stays so when the service names it again. Its
// version moves whenever the list of those that wait does.
class INotificationsSource : public IVersionedModel, public IAsyncData {
 public:
  // Those for which it answers true are acknowledged at once, and never listed.
  using Predicate = std::function<bool(const Notification&)>;

  bool Initialized() const override { return initialized; }
  std::uint64_t Version() const override { return version; }

  // Those that wait for an answer. Throws until the first list has come.
  std::vector<NotificationPtr> All() const;
  // All that is known, the answered ones too.
  const std::vector<NotificationPtr>& Known() const { return known; }
  bool IsPending(const NotificationPtr& notification) const;
  // The user has answered it, or it needs no answer, and the service is told. Answers whether it was pending; if not,
  // nothing is sent.
  bool Acknowledge(NotificationPtr notification);
  // The same for all of them, in one request.
  void AcknowledgeAll();

 protected:
  explicit INotificationsSource(Predicate autoAcknowledge) : autoAcknowledge(std::move(autoAcknowledge)) {}

  virtual void tellAcknowledged(const Notification& notification) = 0;
  virtual void tellAllAcknowledged() = 0;

  // `list` is all that is pending. What waits here and isn't named is forgotten: it has been dealt with on another
  // device, or the next list brings it anew.
  void takeList(const std::vector<NotificationPtr>& list);
  void add(const NotificationPtr& notification);
  void clear();

  bool initialized = false;
  const Predicate autoAcknowledge;

 private:
  std::vector<NotificationPtr> known;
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

  // As the source has them. These throw while there is none, and the first until the first list has come.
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
