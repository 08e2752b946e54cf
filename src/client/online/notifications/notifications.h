#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/online/notifications/notifications_source.h"
#include "runtime/component.h"

namespace client::online {

// The service through which screens list and acknowledge the player's notifications. Its version moves whenever the
// list does. Until start-up has given it a source it isn't initialized, and can't be asked for more than that.
class Notifications final : public Component, public IVersionedModel, public IAsyncData {
 public:
  // That of the scenes. Throws when there is none.
  static Notifications& Find();

  void SetSource(std::unique_ptr<NotificationsSource> newSource) { source = std::move(newSource); }

  bool Initialized() const override { return source && source->Initialized(); }
  std::uint64_t Version() const override { return source ? source->Version() : 0; }
  void Request() override { theSource().Request(); }

  // All that follows throws until it is initialized.
  const std::vector<NotificationPtr>& All() const { return theSource().All(); }
  // The first with this id, or with a payload that is a T; or none.
  NotificationPtr TryGet(const NotificationID& id) const;
  template <class T>
  NotificationPtr TryGet() const {
    for (const NotificationPtr& notification : All())
      if (notification->PayloadAs<T>()) return notification;
    return nullptr;
  }

  // Takes a notification off the list and tells the service. Answers whether it was pending. The second finds it by the
  // very object that is its payload.
  bool Acknowledge(const NotificationID& id) { return Acknowledge(TryGet(id)); }
  bool Acknowledge(const NetworkMessageEvent& payload);
  bool Acknowledge(const NotificationPtr& notification) { return theSource().Acknowledge(notification); }
  void AcknowledgeAll() { theSource().AcknowledgeAll(); }

  RECORD(Notifications);

 private:
  NotificationsSource& theSource() const;

  std::unique_ptr<NotificationsSource> source;
};

}  // namespace client::online
