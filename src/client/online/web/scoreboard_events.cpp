#include "client/online/web/scoreboard_events.h"

#include <memory>
#include <optional>

#include "client/online/account/account_provider.h"
#include "client/online/web/web_request.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/net/address.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// The scoreboard events that still have to be posted. For example, {"match": {1: 3}} means that the event "match" still
// has to be posted three times, each time with a `delta` of 1.
using PendingEvents = OrderedMap<std::string, OrderedMap<int, int>>;

std::string pendingKey(const std::string& account) { return "Scoreboard#" + account; }

PendingEvents readPending(const std::string& account) {
  PendingEvents pending;
  const std::optional<std::string> text = Device::Main().preferences.Get<std::string>(pendingKey(account));
  if (text && !JSON::TryDeserialize(*text, pending)) LogWarning("The recorded scoreboard events can't be read.");
  return pending;
}

void countPending(const std::string& account, const std::string& event, int delta, int change) {
  PendingEvents pending = readPending(account);
  if ((pending[event][delta] += change) <= 0) pending[event].erase(delta);
  if (pending[event].empty()) pending.erase(event);
  Device::Main().preferences.Set(pendingKey(account), JSON::ToJSON(pending));
  Device::Main().preferences.Save();
}

// Expires when the running FlushScoreboardEvents has ended.
std::weak_ptr<void> flushUnderWay;

}  // namespace

Steps<Wait> PostScoreboardEvent::execute() {
  if (url.empty()) {
    status = ErrorInfo::NONE;
    co_return;
  }
  const auto post = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.method = "POST",
                  .address = fmt::format("{}/scoreboard/v1/scores?product={}&event={}&delta={}", url,
                                         EscapeForQuery(client), EscapeForQuery(event), delta),
                  .headers = AccountProvider::TokenHeader()});
  co_yield post;
  // Without a network, the code is NetworkError, which is above 500, too.
  const int code = post->Response().Code;
  const bool mayDoBetter = code == 0 || code == 401 || code == 403 || code == 408 || code == 429 || code >= 500;
  status = mayDoBetter ? ErrorInfo(code, post->Status().Exception) : ErrorInfo::NONE;
}

Steps<Wait> RecordScoreboardEvent::execute() {
  countPending(account, event, delta, +1);
  if (flushWhenDone) co_yield std::make_shared<FlushScoreboardEvents>(account, url, client);
}

Steps<Wait> FlushScoreboardEvents::execute() {
  if (!AccountProvider::Token()) co_return;
  const Ref<AccountProvider> accounts = &AccountProvider::Find();
  const std::uint64_t signIn = accounts->SignInNumber();
  while (!flushUnderWay.expired()) co_yield NextFrame{};
  const auto turn = std::make_shared<bool>();
  flushUnderWay = turn;

  const PendingEvents pending = readPending(account);
  for (const auto& [event, counts] : pending) {
    for (const auto& [delta, count] : counts) {
      for (int posts = 0; posts < count; ++posts) {
        // Stops if another user may have signed in, because that user would get the points.
        if (!accounts || accounts->SignInNumber() != signIn) co_return;
        const auto post = std::make_shared<PostScoreboardEvent>(url, client, event, delta);
        co_yield post;
        if (post->Status().Succeeded()) countPending(account, event, delta, -1);
      }
    }
  }
}

}  // namespace client::online
