#include "client/menus/lobby/matchmaking.h"

#include <memory>
#include <utility>

#include "client/match/online/game_service.h"
#include "client/menus/account/form.h"
#include "client/menus/account/login.h"
#include "client/menus/account/logout.h"
#include "client/online/account/account_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

constexpr double secondsBetweenLooks = 3;
// The name of this queue in PlayQueue.
constexpr char casualQueue[] = "Casual";
constexpr char statusPath[] = "getcasualqueuestatus";

// The response to any request about the casual queue. After a request to join, it contains only QueuedPlayers.
struct CasualQueueStatus {
  bool InQueue = true;
  int QueuedPlayers = 0;
  // The number of players in other queues than the casual one, by the queue's name. Not every service sends this.
  OrderedMap<std::string, int> QueuedByTable;

  RECORD(CasualQueueStatus);
};
DESCRIBE_RECORD(CasualQueueStatus, void, MEMBER(InQueue, "InQueue"), MEMBER(QueuedPlayers, "QueuedPlayers"),
                MEMBER(QueuedByTable, "QueuedByTable"))

constexpr QueueName tables[] = {QueueName::PBMTwoPlayer, QueueName::PBMThreePlayer, QueueName::PBMFourPlayer};

Steps<Wait> inTurn(RoutineHandle before, CommandPtr next) {
  co_yield before;
  co_yield next;
}

std::string waitingNow(int count) { return L::LT("matchmaking.waiting", {std::to_string(count)}); }

}  // namespace

Steps<Wait> RunMatchmakingFlow() {
  const FailablePtr ready = std::make_shared<LoginIfNeeded>() | ThenMaybe(RequireService(Prefs().GameURL));
  co_yield ready;
  if (ready->Status().Failed()) co_return;
  const auto queues = std::make_shared<MatchmakingPrompt>();
  queues->PromptData = Titled("matchmaking.title");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, queues);
}

Steps<Wait> RefreshQueues(bool hasFoundMatch) {
  PlayQueue& queues = Finder::FindOrThrow<PlayQueue>();
  const AccountID asker = AccountProvider::ID();
  co_yield queues.RefreshQueueList(hasFoundMatch);
  if (AccountProvider::ID() != asker || Prefs().GameURL.Get().empty()) co_return;
  const bool wasWaiting = queues.ContainsQueue(casualQueue);
  const auto request = GameServiceQuery(statusPath);
  co_yield request;
  // The answer may be out of date, or about another user.
  if (AccountProvider::ID() != asker || queues.ContainsQueue(casualQueue) != wasWaiting) co_return;
  if (CasualQueueStatus status;
      request->Response().Success() && JSON::TryDeserialize(request->Response().Text(), status))
    queues.SetInQueue(casualQueue, status.InQueue);
  else if (hasFoundMatch)
    queues.SetInQueue(casualQueue, false);
}

void CasualGameSelect::initialize() { ask(statusPath); }

void CasualGameSelect::ask(std::string path) {
  joinButton->SetInteractable(false);
  leaveButton->SetInteractable(false);
  following.Stop();
  following = Start(follow(std::move(path)));
}

void CasualGameSelect::Recount() {
  following.Stop();
  following = Start(follow(statusPath));
}

Steps<Wait> CasualGameSelect::follow(std::string path) {
  for (;; path = statusPath) {
    const auto request = path == statusPath ? GameServiceQuery(path) : GameServiceRequest(path);
    // The request is finished even if the user closes this screen meanwhile.
    co_yield Execute(request);
    const WebResponseData& answer = request->Response();
    if (CasualQueueStatus status; answer.Success() && JSON::TryDeserialize(answer.Text(), status)) {
      Finder::FindOrThrow<PlayQueue>().SetInQueue(casualQueue, status.InQueue);
      queueSizeLabel->SetText(waitingNow(status.QueuedPlayers));
      for (std::size_t at = 0; at < tableSizeLabels.size(); ++at)
        if (const int* count = status.QueuedByTable.Find(EnumUtil::ToString(tables[at])))
          tableSizeLabels[at]->SetText(waitingNow(*count));
      joinButton->SetInteractable(true);
      leaveButton->SetInteractable(true);
    } else if (!answer.HasHttpError() && path == statusPath) {
      // The service can't be reached, so the updates end. They don't end after a failed request to join or leave: the
      // service may have received that request, and the next status shows whether it has.
      queueSizeLabel->SetText(L::LT("matchmaking.unreachable"));
      co_return;
    }
    // Waits before the next status request. After a request to join or leave, the status is requested at once, because
    // the response doesn't contain all queues.
    if (path == statusPath) co_yield RealSeconds{secondsBetweenLooks};
  }
}

void RankedGameSelect::initialize() { refreshing = Execute(Finder::FindOrThrow<PlayQueue>().RefreshQueueList()); }

void RankedGameSelect::JoinQueue(QueueName queue) {
  ask(EnumUtil::ToString(queue),
      RequireService(Prefs().MatchmakingURL) | ThenMaybe(Finder::FindOrThrow<PlayQueue>().RequestQueueMatch(queue)));
}

void RankedGameSelect::LeaveQueue(std::string queue) {
  ask(queue, AsCommand(Finder::FindOrThrow<PlayQueue>().RequestLeaveQueue(queue)));
}

void RankedGameSelect::ask(const std::string& queue, CommandPtr change) {
  refreshing.Stop();  // its answer would be out of date
  RoutineHandle& last = asking[queue];
  last = Execute(inTurn(last, std::move(change)) | Then(recount()));
}

// Returns a function that updates how many players are waiting in the queues. The function does nothing if this screen
// was closed in the meantime.
std::function<void()> RankedGameSelect::recount() {
  return [counts = Ref<CasualGameSelect>(Object().Find<CasualGameSelect>())] {
    if (counts) counts->Recount();
  };
}

void RankedQueueDisabler::onStart() {
  PlayQueue& queues = Finder::FindOrThrow<PlayQueue>();
  const auto show = [this, &queues] { Object().SetActive(queues.ContainsQueue(queueName) != whileOutside); };
  listening = queues.OnQueueUpdated.Listen(show);
  show();
}

void QueueSign::onStart() {
  // Asks whether the user is still waiting, because a match may have been found without a notification.
  if (Finder::FindOrThrow<PlayQueue>().IsWaiting()) Execute(RefreshQueues());
  onUpdate();
}

void QueueSign::onUpdate() {
  const PlayQueue& queues = Finder::FindOrThrow<PlayQueue>();
  // Asks once after a sign-in. The user may have joined a queue before the program was last closed, and still wait
  // there.
  const AccountID user = OnlineUser();
  if (!queues.KnowsUser() && std::exchange(askedFor, user) != user && user) Execute(RefreshQueues());
  sign->SetActive(queues.IsWaiting() || WaitsForLiveMatch());
}

DESCRIBE_RECORD(CasualGameSelect, void, MEMBER(joinButton, "joinButton"), MEMBER(leaveButton, "leaveButton"),
                MEMBER(queueSizeLabel, "queueSizeLabel"), MEMBER(tableSizeLabels, "tableSizeLabels"),
                OPERATION(JoinCasualQueue, "JoinCasualQueue"), OPERATION(LeaveCasualQueue, "LeaveCasualQueue"))
DESCRIBE_RECORD(RankedGameSelect, void, OPERATION(JoinQueue, "JoinQueue"), OPERATION(LeaveQueue, "LeaveQueue"))
DESCRIBE_RECORD(RankedQueueDisabler, void, MEMBER(queueName, "queueName"), MEMBER(whileOutside, "whileOutside"))
DESCRIBE_RECORD(QueueSign, void, MEMBER(sign, "sign"))

}  // namespace client::menus
