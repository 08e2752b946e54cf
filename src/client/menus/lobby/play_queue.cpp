/*
 * Keeps the user's queues in step with the matchmaking service. Joining, leaving and refreshing
 * yield a web request and then pass its outcome to SetInQueue(), the one place where the set of
 * queues changes and OnQueueUpdated is raised. After a failed request to join or leave,
 * lookAgain() asks the service for the real state. The set belongs to the account in `user`, and
 * means nothing for another one.
 */
#include "client/menus/lobby/play_queue.h"

#include <memory>

#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"

namespace client::menus {
namespace {

constexpr char inQueue[] = "In Queue";

// The path is appended as it is, so MatchmakingURL has to bring any separator that is needed.
std::shared_ptr<KvlWebRequestCommand> askMatchmaking(const std::string& path, std::string body) {
  return std::make_shared<HttpPostRequest>(Prefs().MatchmakingURL.Get() + path, std::move(body),
                                           "text/html; charset=utf-8", AccountProvider::TokenHeader());
}

}  // namespace

bool PlayQueue::KnowsUser() const { return user == AccountProvider::ID(); }

void PlayQueue::SetInQueue(const std::string& name, bool isIn) {
  // This has to come before `user` is overwritten. Otherwise the queues of the previous account
  // would count as those of the new one.
  if (!KnowsUser()) queues.clear();
  user = AccountProvider::ID();
  if (isIn ? !queues.insert(name).second : !queues.erase(name)) return;
  markDirty();
  OnQueueUpdated.Raise();
}

Steps<Wait> PlayQueue::RequestQueueMatch(QueueName queue) {
  const std::string name = EnumUtil::ToString(queue);
  if (Prefs().MatchmakingURL.Get().empty() || ContainsQueue(name)) co_return;
  SetInQueue(name, true);
  const OrderedMap<std::string, std::string> participant = {
      {"queueName", name},
      {"clientVersion", ClientVersion::Main().Version},
      {"clientPlatform", EnumUtil::ToString(Device::Main().facts.platform)}};
  const auto joining = askMatchmaking("addparticipant", JSON::ToJSON(participant));
  co_yield joining;
  if (!joining->Response().Success()) co_yield Each(lookAgain(name, /*shouldWait=*/true));
}

Steps<Wait> PlayQueue::RequestLeaveQueue(std::string queue) {
  if (!ContainsQueue(queue)) co_return;
  const auto leaving = askMatchmaking("removeparticipant", queue);
  co_yield leaving;
  if (leaving->Response().Success())
    SetInQueue(queue, false);
  else
    co_yield Each(lookAgain(queue, /*shouldWait=*/false));
}

Steps<Wait> PlayQueue::lookAgain(std::string queue, bool shouldWait) {
  const auto asking = askMatchmaking("isinqueue", queue);
  co_yield asking;
  // Without an answer, the state before the request is assumed. After a failed attempt to join,
  // shouldWait is true and `waits` becomes false; after a failed attempt to leave, it is the other
  // way round. Both differ from shouldWait, so the message appears.
  const bool waits = asking->Response().Success() ? asking->Response().Text() == inQueue : !shouldWait;
  SetInQueue(queue, waits);
  if (waits != shouldWait) co_yield ShowMessage("matchmaking.failure");
}

Steps<Wait> PlayQueue::RefreshQueueList(bool hasFoundMatch) {
  if (Prefs().MatchmakingURL.Get().empty()) co_return;
  const AccountID asker = AccountProvider::ID();
  for (const QueueName queue : {QueueName::PBMTwoPlayer, QueueName::PBMThreePlayer, QueueName::PBMFourPlayer}) {
    const std::string name = EnumUtil::ToString(queue);
    const bool wasWaiting = ContainsQueue(name);
    const auto asking = askMatchmaking("isinqueue", name);
    co_yield asking;
    const bool isAnswered = asking->Response().Success();
    // An answer for an account that has signed out meanwhile must not be stored for the next one.
    // Returning here also skips setInitialized().
    if (AccountProvider::ID() != asker || (!isAnswered && !hasFoundMatch)) co_return;
    // If the user has joined or left the queue meanwhile, the answer may be out of date.
    if (ContainsQueue(name) == wasWaiting) SetInQueue(name, isAnswered && asking->Response().Text() == inQueue);
  }
  setInitialized(true);
}

DESCRIBE_RECORD(PlayQueue, void)

}  // namespace client::menus
