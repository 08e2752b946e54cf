#pragma once

#include <memory>
#include <string>

#include "client/online/notifications/notifications_source.h"
#include "runtime/wait.h"

namespace client::online {

class KvlWebRequestCommand;

// Gets notifications from the notification service. From the first Request() on it asks every ten seconds, for as long
// as there is a network and a valid token, also when the first list has failed. When another user has signed in, those
// of the one before are dropped.
class PlatformNotificationsSource final : public NotificationsSource {
 public:
  static constexpr double PollSeconds = 10;

  // The address ends in "/". With an empty one nothing is ever sent, and Request() brings an empty list at once.
  PlatformNotificationsSource(std::string notificationURL, std::string client, AutoAcknowledge autoAcknowledge = {});
  ~PlatformNotificationsSource() override;

  void Request() override;

 private:
  void sendAcknowledgement(const Notification& notification) override;
  void sendAcknowledgementOfAll() override;

  Steps<Wait> poll();
  bool followUser();
  std::shared_ptr<KvlWebRequestCommand> get(const std::string& path) const;

  const std::string notificationURL;
  const std::string client;
  // Whose notifications these are.
  std::string user;
  RoutineHandle polling;
  bool loading = false;
};

}  // namespace client::online
