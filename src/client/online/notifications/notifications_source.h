#pragma once

#include <functional>
#include <unordered_set>
#include <utility>
#include <vector>

#include "client/online/notifications/notification.h"
#include "foundation/attributes/versioned_model.h"

namespace client::online {

// The pending notifications in the order in which they came, and what is done with them whichever way they come. Each
// is listed once: one that was acknowledged doesn't come back when the service names it again.
class NotificationsSource : public VersionedModel {
 public:
  // Answers true for a notification that is to be acknowledged as it comes, and never listed. An empty one never does.
  using AutoAcknowledge = std::function<bool(const Notification&)>;

  // Starts to load the first list, unless that has come or is on its way.
  virtual void Request() = 0;
  bool Initialized() const { return initialized; }

  // These three throw until the first list has come. What isn't pending isn't acknowledged, and answers false.
  const std::vector<NotificationPtr>& All() const;
  bool Acknowledge(NotificationPtr notification);
  void AcknowledgeAll();

 protected:
  explicit NotificationsSource(AutoAcknowledge autoAcknowledge) : autoAcknowledge(std::move(autoAcknowledge)) {}

  virtual void sendAcknowledgement(const Notification& notification) = 0;
  virtual void sendAcknowledgementOfAll() = 0;

  // Adds what is new in it. The source is initialized from then on.
  void takeList(const std::vector<NotificationPtr>& list);
  // As if none had ever come.
  void forgetNotifications();
  void setInitialized(bool value);

 private:
  void requireInitialized() const;

  const AutoAcknowledge autoAcknowledge;
  std::vector<NotificationPtr> pending;
  std::unordered_set<NotificationID> processed;
  bool initialized = false;
};

}  // namespace client::online
