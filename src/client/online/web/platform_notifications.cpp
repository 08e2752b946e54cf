/*
 * Fetches the signed-in user's notifications from a web service by polling, and takes in those
 * pushed through the session. Request() starts the poll() routine, which hands each readable list
 * to takeList(), while handle() adds single pushed ones. Both paths and Request() call
 * followUser() first, so that the list is emptied when the account changes. Acknowledgements go
 * out as separate requests.
 */
#include "client/online/web/platform_notifications.h"

#include <exception>
#include <memory>
#include <optional>
#include <utility>

#include "client/core/logging/foreign_text.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "client/online/web/web_request.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/sound_list.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// The token header is read when the request is made, so the request belongs to whoever is signed
// in at that moment.
std::shared_ptr<KvlWebRequestCommand> requestOfUser(std::string address, bool onlyReads = false) {
  return std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = std::move(address),
                                                            .headers = AccountProvider::TokenHeader(),
                                                            .onlyReads = onlyReads,
                                                            .longestAnswer = PlatformNotificationsSource::LongestList});
}

// Returns nullopt rather than an empty list if the text as a whole can't be read. takeList() would
// take an empty list to mean that nothing is pending, and remove everything that waits for an
// answer. A single bad item is merely left out.
std::optional<std::vector<NotificationPtr>> readNotifications(const std::string& text) try {
  std::vector<NotificationPtr> list;
  JsonReader reader(text);
  ReadSoundItems(reader, "A notification", [&] { list.push_back(Json<Notification>::Make(reader)); });
  return list;
} catch (const std::exception& error) {
  LogWarning("The list of notifications can't be read: {}", ForLog(error.what()));
  return std::nullopt;
}

}  // namespace

PlatformNotificationsSource::PlatformNotificationsSource(std::string notificationURL, std::string client,
                                                         Predicate autoAcknowledge)
    : INotificationsSource(std::move(autoAcknowledge)),
      notificationURL(std::move(notificationURL)),
      client(std::move(client)) {
  if (auto* hub = Finder::TryFind<SessionProvider>())
    listening = hub->AddListener<Notification>([this](const NotificationPtr& pushed) { handle(pushed); });
}

// The routine uses this object's members, so it must not run on after the object is gone.
PlatformNotificationsSource::~PlatformNotificationsSource() { polling.Stop(); }

void PlatformNotificationsSource::Request() {
  // followUser() has to run first, even while a list is loading: after a change of user it returns
  // true, and polling starts afresh for the new one.
  if (!followUser() && (initialized || loading)) return;
  if (notificationURL.empty()) return takeList({});
  polling.Stop();
  // A routine stopped in the middle of a request can't reset this itself, and later calls would
  // return early as if it were still loading.
  loading = false;
  polling = Execute(poll());
}

// Nothing waits for the result, since the notification already counts as answered on this device.
void PlatformNotificationsSource::tellAcknowledged(const Notification& notification) {
  if (notificationURL.empty()) return;
  Execute(requestOfUser(fmt::format("{}ack?notificationID={}&client={}", notificationURL,
                                    notification.NotificationID.ToString(), client)));
}

void PlatformNotificationsSource::tellAllAcknowledged() {
  if (!notificationURL.empty()) Execute(requestOfUser(notificationURL + "ackAll"));
}

Steps<Wait> PlatformNotificationsSource::poll() {
  while (true) {
    if (AccountProvider::Token() && Device::Main().Network() != Reachability::None) {
      // Sets `user` before the request is made, because the answer is compared with it below.
      followUser();
      const auto request = requestOfUser(notificationURL + "get?client=" + client, /*onlyReads=*/true);
      loading = true;
      co_yield request;
      loading = false;
      if (request->Response().Success() && AccountProvider::LocalAccountID() == user)
        if (const auto list = readNotifications(request->Response().Text())) takeList(*list);
    }
    co_yield RealSeconds{PollSeconds};
  }
}

void PlatformNotificationsSource::handle(const NotificationPtr& notification) {
  // Before the first list, pushed notifications are dropped; polling brings them if they are still
  // pending at the service.
  if (!initialized) return;
  followUser();
  add(notification);
}

bool PlatformNotificationsSource::followUser() {
  // Signing out alone changes nothing. If A signs out and in again, the list stays; if B signs in
  // instead, it is cleared.
  if (!AccountProvider::Token() || AccountProvider::LocalAccountID() == user) return false;
  user = AccountProvider::LocalAccountID();
  clear();
  return true;
}

}  // namespace client::online
