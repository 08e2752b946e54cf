#include "client/online/web/notifications.h"

#include <algorithm>
#include <exception>
#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>

#include "client/online/account/token_store.h"
#include "client/online/web/sound_items.h"
#include "client/online/web/web_request.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::online {
namespace {

std::shared_ptr<KvlWebRequestCommand> requestOfUser(std::string address) {
  return std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = std::move(address), .headers = TokenStore::TokenHeader()});
}

std::optional<std::vector<NotificationPtr>> readNotifications(const std::string& text) try {
  std::vector<NotificationPtr> list;
  JsonReader reader(text);
  ReadSoundItems(reader, "A notification", [&] { list.push_back(Json<Notification>::Make(reader)); });
  return list;
} catch (const std::exception& error) {
  LogWarning("The list of notifications can't be read: {}", error.what());
  return std::nullopt;
}

}  // namespace

Notifications& Notifications::Find() { return Finder::FindOrThrow<Notifications>(); }

void Notifications::Configure(std::string newURL, std::string newClient) {
  notificationURL = std::move(newURL);
  client = std::move(newClient);
}

void Notifications::Request() {
  if (notificationURL.empty()) return takeList({});
  if (!followUser() && (initialized || loading)) return;
  polling.Stop();
  loading = false;
  polling = Start(poll());
}

const std::vector<NotificationPtr>& Notifications::All() const {
  if (!initialized) throw std::logic_error("Notifications not initialized!");
  return pending;
}

bool Notifications::Acknowledge(NotificationPtr notification) {
  if (!std::erase(pending, notification)) return false;
  ++version;
  Execute(requestOfUser(fmt::format("{}ack?notificationID={}&client={}", notificationURL,
                                    notification->NotificationID.ToString(), client)));
  return true;
}

Steps<Wait> Notifications::poll() {
  while (true) {
    if (IsValid(TokenStore::Token()) && Device::Main().Network() != Reachability::None) {
      followUser();
      const auto request = requestOfUser(notificationURL + "get?client=" + client);
      loading = true;
      co_yield request;
      loading = false;
      if (request->Response().Success() && TokenStore::LocalAccountID() == user)
        if (const auto list = readNotifications(request->Response().Text())) takeList(*list);
    }
    co_yield RealSeconds{PollSeconds};
  }
}

void Notifications::takeList(const std::vector<NotificationPtr>& list) {
  // What the service no longer names has been dealt with on another device.
  if (std::erase_if(pending, [&](const NotificationPtr& known) {
        return std::ranges::none_of(list, [&](const NotificationPtr& named) {
          return named && named->NotificationID == known->NotificationID;
        });
      }))
    ++version;
  for (const NotificationPtr& notification : list) {
    // Without an id it could never be acknowledged.
    if (!notification || !notification->NotificationID) continue;
    if (!processed.insert(notification->NotificationID).second) continue;
    if (!notification->Payload())
      LogWarning("Notification {} carries no message that is known here.", notification->NotificationID.ToString());
    pending.push_back(notification);
    ++version;
  }
  if (!std::exchange(initialized, true)) ++version;
}

bool Notifications::followUser() {
  if (!IsValid(TokenStore::Token()) || TokenStore::LocalAccountID() == user) return false;
  user = TokenStore::LocalAccountID();
  if (!pending.empty()) ++version;
  pending.clear();
  processed.clear();
  return true;
}

DESCRIBE_RECORD(Notifications, void)

}  // namespace client::online
