#include "client/menus/lobby/matchmaking.h"

#include <memory>
#include <utility>

#include "client/match/online/game_service.h"
#include "client/menus/account/form.h"
#include "client/menus/account/login.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

constexpr double secondsBetweenLooks = 3;
// Among those that the PlayQueue keeps.
constexpr char casualQueue[] = "Casual";
constexpr char statusPath[] = "getcasualqueuestatus";

// The answer to joining tells only the number.
struct CasualQueueStatus {
  bool InQueue = true;
  int QueuedPlayers = 0;
  // By the names of the other queues. Not every service tells them.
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

Steps<Wait> RefreshQueues() {
  PlayQueue& queues = Finder::FindOrThrow<PlayQueue>();
  co_yield queues.RefreshQueueList();
  if (!queues.ContainsQueue(casualQueue)) co_return;
  const auto request = GameServiceQuery(statusPath);
  co_yield request;
  if (CasualQueueStatus status; queues.ContainsQueue(casualQueue) && request->Response().Success() &&
                                JSON::TryDeserialize(request->Response().Text(), status))
    queues.SetInQueue(casualQueue, status.InQueue);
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
    // It is carried out to its end, also when the queues are closed meanwhile.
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
    } else if (!answer.HasHttpError() && path == statusPath) {  // a change may have counted
      queueSizeLabel->SetText(L::LT("matchmaking.unreachable"));
      co_return;
    }
    // The answer to a change doesn't tell of all queues.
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

// The queues may be closed meanwhile.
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
  // A match may have been found without a notice.
  if (Finder::FindOrThrow<PlayQueue>().IsWaiting()) Execute(RefreshQueues());
  onUpdate();
}

void QueueSign::onUpdate() { sign->SetActive(Finder::FindOrThrow<PlayQueue>().IsWaiting()); }

DESCRIBE_RECORD(CasualGameSelect, void, MEMBER(joinButton, "joinButton"), MEMBER(leaveButton, "leaveButton"),
                MEMBER(queueSizeLabel, "queueSizeLabel"), MEMBER(tableSizeLabels, "tableSizeLabels"),
                OPERATION(JoinCasualQueue, "JoinCasualQueue"), OPERATION(LeaveCasualQueue, "LeaveCasualQueue"))
DESCRIBE_RECORD(RankedGameSelect, void, OPERATION(JoinQueue, "JoinQueue"), OPERATION(LeaveQueue, "LeaveQueue"))
DESCRIBE_RECORD(RankedQueueDisabler, void, MEMBER(queueName, "queueName"), MEMBER(whileOutside, "whileOutside"))
DESCRIBE_RECORD(QueueSign, void, MEMBER(sign, "sign"))

}  // namespace client::menus
