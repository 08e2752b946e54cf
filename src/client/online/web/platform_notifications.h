#pragma once

#include <cstddef>
#include <string>

#include "client/online/web/notifications.h"
#include "runtime/event.h"

namespace client::online {

// Requests the notifications every ten seconds after the first Request(), even if the first attempt fails. Pauses while
// there is no network or nobody is signed in. When another user signs in, the notifications of the previous one are
// removed.
class PlatformNotificationsSource final : public INotificationsSource {
 public:
  static constexpr double PollSeconds = 10;
  // The maximum size of a list in bytes. Lists can be long: a notification about an ended match contains the whole log
  // of the match, and there may be many of them if a player hasn't played for months.
  static constexpr std::size_t LongestList = std::size_t{32} << 20;

  // `notificationURL` ends in "/". If it is empty, nothing is ever sent, and Request() provides an empty list at once.
  PlatformNotificationsSource(std::string notificationURL, std::string client, Predicate autoAcknowledge = {});
  ~PlatformNotificationsSource() override;

  // Starts to load the user's notifications, unless they have already been loaded or are being loaded now.
  void Request() override;

 private:
  void tellAcknowledged(const Notification& notification) override;
  void tellAllAcknowledged() override;

  Steps<Wait> poll();
  // Adds a notification that was received through the SessionProvider.
  void handle(const NotificationPtr& notification);
  // If somebody else has signed in since the last call, removes the notifications and returns true.
  bool followUser();

  const std::string notificationURL, client;
  // The account ID of the user whose notifications these are.
  std::string user;
  RoutineHandle polling;
  bool loading = false;
  Subscription listening;
};

}  // namespace client::online
