/*
 * Asks the service for notifications again and again in one routine and hands what comes to the
 * base class. Request() starts the routine; poll() waits in it for each answer and passes a
 * readable list to takeList(). followUser() has to run before a list is asked for, because the
 * answer is checked against the account it noted. Acknowledgements go out as requests of their
 * own, beside the routine.
 */
#include "client/online/notifications/platform_notifications_source.h"

#include <optional>
#include <utility>
#include <vector>

#include "client/online/account/token_store.h"
#include "client/online/web/web_request.h"
#include "foundation/commands/command_executor.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// One that can't be read is left out, or it would hide all others for as long as the service keeps it.
std::optional<std::vector<NotificationPtr>> readNotifications(const std::string& text) try {
  std::vector<NotificationPtr> list;
  JsonReader reader(text);
  reader.BeginArray();
  while (reader.NextItem()) {
    // Make() may throw in the middle of an item. Going back to its start lets Skip() pass over the
    // whole item, so that NextItem() finds the one after it.
    const std::size_t start = reader.Place();
    try {
      list.push_back(Json<Notification>::Make(reader));
    } catch (const std::exception& error) {
      LogWarning("A notification can't be read: {}", error.what());
      reader.Return(start);
      reader.Skip();
    }
  }
  return list;
} catch (const std::exception& error) {
  LogWarning("The list of notifications can't be read: {}", error.what());
  return std::nullopt;
}

}  // namespace

PlatformNotificationsSource::PlatformNotificationsSource(std::string notificationURL, std::string client,
                                                         AutoAcknowledge autoAcknowledge)
    : NotificationsSource(std::move(autoAcknowledge)),
      notificationURL(std::move(notificationURL)),
      client(std::move(client)) {}

// The routine uses the members of this object, so it has to stop before they are gone.
PlatformNotificationsSource::~PlatformNotificationsSource() { polling.Stop(); }

void PlatformNotificationsSource::Request() {
  if (notificationURL.empty()) return takeList({});
  // followUser() comes first because it must run in any case. A new user gets a new routine even
  // while a request is under way. After a failed first list, this asks again at once instead of
  // waiting for the next round.
  if (!followUser() && (Initialized() || loading)) return;
  polling.Stop();
  // A routine that was stopped while it waited for its answer never reaches the line that clears
  // this.
  loading = false;
  polling = CommandExecutor::Get().Start(poll());
}

Steps<Wait> PlatformNotificationsSource::poll() {
  while (true) {
    if (IsValid(TokenStore::Token()) && Device::Main().Network() != Reachability::None) {
      // Called for its effect alone: it notes the account for which the next request is sent.
      followUser();
      const auto request = get("get?client=" + client);
      loading = true;
      co_yield request;
      loading = false;
      // Another user may have signed in during the request, and then the answer is dropped. A
      // failed or unreadable answer leaves the list as it was.
      if (request->Response().Success() && TokenStore::LocalAccountID() == user)
        if (const auto list = readNotifications(request->Response().Text())) takeList(*list);
    }
    // Also reached without a token or network, so both are looked at again in the next round. The
    // pause starts after the answer.
    co_yield RealSeconds{PollSeconds};
  }
}

// Answers whether somebody else has signed in since it last looked.
bool PlatformNotificationsSource::followUser() {
  // Signing out alone drops nothing: the list stays until a different account has a valid token.
  if (!IsValid(TokenStore::Token()) || TokenStore::LocalAccountID() == user) return false;
  user = TokenStore::LocalAccountID();
  forgetNotifications();
  return true;
}

void PlatformNotificationsSource::sendAcknowledgement(const Notification& notification) {
  CommandExecutor::Get().Execute(
      get(fmt::format("ack?notificationID={}&client={}", notification.NotificationID.ToString(), client)));
}

void PlatformNotificationsSource::sendAcknowledgementOfAll() { CommandExecutor::Get().Execute(get("ackAll")); }

std::shared_ptr<KvlWebRequestCommand> PlatformNotificationsSource::get(const std::string& path) const {
  return std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = notificationURL + path, .headers = TokenStore::TokenHeader()});
}

}  // namespace client::online
