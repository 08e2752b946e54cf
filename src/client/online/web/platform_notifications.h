#pragma once

#include <cstddef>
#include <string>

#include "client/online/web/notifications.h"
#include "runtime/event.h"

namespace client::online {

// Asks the notification service, every ten seconds from the first Request() on, whenever there is a network and a valid
// token, also if the first list has failed. When another user has signed in, the notifications of the one before are
// dropped.
class PlatformNotificationsSource final : public INotificationsSource {
 public:
  static constexpr double PollSeconds = 10;
  // In bytes. Each match that has ended is told of with its whole log, and some players come back after months.
  static constexpr std::size_t LongestList = std::size_t{32} << 20;

  // The address ends in "/". Without one nothing is ever sent, and Request() brings an empty list at once.
  PlatformNotificationsSource(std::string notificationURL, std::string client, Predicate autoAcknowledge = {});
  ~PlatformNotificationsSource() override;

  // Asks for the first list, unless that has come or is on its way.
  void Request() override;

 private:
  void tellAcknowledged(const Notification& notification) override;
  void tellAllAcknowledged() override;

  Steps<Wait> poll();
  // Takes one that has come by another road.
  void handle(const NotificationPtr& notification);
  // Answers whether somebody else has signed in since it last looked.
  bool followUser();

  const std::string notificationURL, client;
  // Whose notifications these are.
  std::string user;
  RoutineHandle polling;
  bool loading = false;
  Subscription listening;
};

}  // namespace client::online
