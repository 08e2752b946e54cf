#pragma once

#include <cstdint>
#include <string>
#include <unordered_set>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/online/web/notification.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::online {

// The service that keeps the user's pending notifications, in the order in which they came. Each is listed once: one
// that was acknowledged doesn't come back when the notification service names it again, and one that was acknowledged
// on another device goes. Its version moves whenever the list does. When another user has signed in, those of the one
// before are dropped.
class Notifications final : public Component, public IVersionedModel, public IAsyncData {
 public:
  static constexpr double PollSeconds = 10;

  // That of the scenes. Throws when there is none.
  static Notifications& Find();

  // The address ends in "/". Without one nothing is ever sent, and Request() brings an empty list at once.
  void Configure(std::string newURL, std::string newClient);

  // Asks for the first list, unless that has come or is on its way. From then on it asks every ten seconds, whenever
  // there is a network and a valid token, also if the first list has failed.
  void Request() override;
  bool Initialized() const override { return initialized; }
  std::uint64_t Version() const override { return version; }

  // Throws until the first list has come.
  const std::vector<NotificationPtr>& All() const;
  // Takes it off the list and tells the service. Answers whether it was pending; if not, nothing is sent.
  bool Acknowledge(NotificationPtr notification);

  RECORD(Notifications);

 private:
  Steps<Wait> poll();
  void takeList(const std::vector<NotificationPtr>& list);
  // Answers whether somebody else has signed in since it last looked.
  bool followUser();

  std::string notificationURL;
  std::string client;
  // Whose notifications these are.
  std::string user;
  std::vector<NotificationPtr> pending;
  std::unordered_set<NotificationID> processed;
  std::uint64_t version = 0;
  RoutineHandle polling;
  bool loading = false;
  bool initialized = false;
};

}  // namespace client::online
