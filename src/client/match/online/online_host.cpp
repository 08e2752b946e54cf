#include "client/match/online/online_host.h"

#include <fmt/format.h>

#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/game_service.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/message_queue.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "client/online/sockets/joining.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "client/online/sockets/live_connection.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/service/server_flows.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/chat.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/timers.h"
#include "game/match/saved_state_check.h"
#include "game/records/game_messages.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "runtime/log.h"
#include "runtime/ticks.h"

namespace client::match {
namespace {

// A reload has helped when the player has answered since, or the match has stood for so many milliseconds.
constexpr int mostReloadsInARow = 2, standsAfter = 90000;

// In seconds: as long as it takes to notice that a connection is dead, and to make another one.
constexpr double patienceForAnswers = 25;

void tellOfRating(const ResignedFromGame& lost) {
  Execute(ShowMessage(LocalizedString("match.resigned.rating",
                                      {fmt::format("{:+}", lost.eloChange), std::to_string(lost.newEloRating)}),
                      "match.resigned.title", KavonModalScope::Application));
}

template <class... Message>
bool isOneOf(const Object& message) {
  return (dynamic_cast<const Message*>(&message) || ...);
}

// A row of the results counts as one.
int entitiesAddedBy(const IGameMessage* message) {
  if (const auto* ending = dynamic_cast<const GameResults*>(message)) return static_cast<int>(ending->results.size());
  const auto* state = dynamic_cast<const SerializedGameState*>(message);
  return state ? CountEntities(state->entities) : dynamic_cast<const EntityAdded*>(message) ? 1 : 0;
}

// What a host says beside the match's own messages.
bool isOfTable(const Object& message) {
  return isOneOf<GameSessionJoined, GameSessionLeft, GameChatMessages, GameChatAdded, DisplayTimer, HideTimer>(message);
}

}  // namespace

VarneOnlineMatch::VarneOnlineMatch() = default;

VarneOnlineMatch::~VarneOnlineMatch() = default;

void VarneOnlineMatch::Configure(KVLPlayerSession seat, std::unique_ptr<KVLWebSocket> socket, int reloads) {
  reloadsInARow = reloads;
  user = AccountProvider::ID();
  joinedAt = TickCount();
  answering = Selection::Get().SelectionEnded.Listen([this](const RootSelection& question) {
    if (question.ResponseSent()) reloadsInARow = 0;
  });
  game = seat.gameSession.Game();
  live = online::IsLive(seat.gameSession);
  if (live) OwnMatches::Find().Hear(game, Seat::AtTable, live);
  connection = std::make_unique<LiveConnection>(std::move(socket), std::move(seat));
  pausing =
      Platform::Main().OnPause.Listen([this](bool paused) { paused ? connection->Pause() : connection->Resume(); });
}

void VarneOnlineMatch::WriteAnswer(Value message) { connection->Write(message); }

// Who leaves from a dialog is told in the menus.
bool VarneOnlineMatch::Notified(GameID) { return live || !DialogIsOpen(); }

void VarneOnlineMatch::HandleStuckMatch() { connection->AskForReload(); }

// The message isn't acknowledged, and is lost with a connection that only seems to stand.
Steps<Wait> VarneOnlineMatch::Resign() {
  const bool isJoined = connection->Joined();
  if (isJoined) Write(std::make_shared<ResignPBMGame>(game));
  co_yield OwnMatches::Find().GiveUp(game, isJoined ? Seat::AtTable : Seat::Running);
}

Steps<Wait> VarneOnlineMatch::LeavePlaymatWithoutResigning() {
  if (live) {
    co_yield Resign();
    co_return;
  }
  const Ref<VarneOnlineMatch> self = this;
  const auto settled = [self] { return !self || self->connection->AllArrived() || self->IsStuck(); };
  if (!settled()) co_yield AsCommand(Until{settled}) | InterruptAfter(patienceForAnswers) | WithServerSpinner();
  if (!self) co_return;
  const bool arrived = connection->AllArrived();
  Write(std::make_shared<LeaveWithoutResigningSession>());
  if (!arrived) co_yield ShowMessage("match.answer.failure", {}, KavonModalScope::Application);
}

void VarneOnlineMatch::LeaveMatchDueToError(std::string error) {
  if (Leaving()) return;
  connection->Dispose();
  // Without a word from the service, it is only the connection that is lost.
  if (error.empty()) {
    OwnMatches::Find().Return(game);
    LeaveMatch(StepsOf(ReturnToLanding() | BehindCurtain()));
  } else {
    // Else the match can't be shown here, or is played on another device. It isn't taken away from there.
    if (IsTurnedAway())
      OwnMatches::Find().Hear(game, Seat::Gone);
    else
      OwnMatches::Find().StayAway(game, /*isElsewhere=*/Error() == LiveConnection::Duplicate);
    Execute(KavonLeaveMatchDueToError(std::move(error)));
  }
}

bool VarneOnlineMatch::Interrupted() const {
  return !Leaving() && !connection->gameOver && !(networkAvailable && connection->Joined());
}

bool VarneOnlineMatch::AwaitsService() const { return !Leaving() && !connection->AllArrived(); }

bool VarneOnlineMatch::IsStuck() const {
  return connection->Behaviour() != ReconnectBehaviour::None && !connection->gameOver;
}

int VarneOnlineMatch::LatencyAverage() const { return connection->LatencyAverage(); }

const std::string& VarneOnlineMatch::Error() const { return connection->GameErrorMessage(); }

bool VarneOnlineMatch::IsTurnedAway() const { return !Error().empty() && Error() != LiveConnection::Duplicate; }

void VarneOnlineMatch::onUpdate() {
  while (const ObjectPtr message = connection->TakeMessage()) CatchAndLog([&] { hear(message); });
  // The service may hang up on whoever has the results, or leaves. An answer that is still on its way needs a
  // connection.
  const bool isOver = Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd();
  if (isOver) OwnMatches::Find().Hear(game, Seat::Gone);
  connection->gameOver = isOver || (Leaving() && connection->AllArrived());
  lookForNetwork();
  connection->Update(networkAvailable);
  VarneMatch::onUpdate();
}

// News, notices and announcements have listeners on the same hub, and a host speaks for its match alone.
void VarneOnlineMatch::hear(const ObjectPtr& message) {
  const auto told = std::dynamic_pointer_cast<IGameMessage>(message);
  if (told ? told->Game() != game : !isOfTable(*message))
    return LogWarning("[VarneOnlineMatch] Ignoring a {} that is not of this match", message->Class().name);
  const GameMessagePtr carried = Unwrapped(told);
  if ((entities += entitiesAddedBy(carried.get())) > MostEntities) return HandleStuckMatch();
  // A resignation comes alone, or in the match's stream, which nobody plays any more.
  const auto* lost = dynamic_cast<const ResignedFromGame*>(carried.get());
  if (lost && !std::exchange(rated, true)) tellOfRating(*lost);
  SessionProvider::Find().DispatchOfflineMessage(message);
}

void VarneOnlineMatch::leaveOrReload() {
  // Whoever writes in a dialog ends that first. What they type on would answer the questions of the table.
  if (DialogIsOpen() && IsTyping()) return;
  if (connection->Behaviour() == ReconnectBehaviour::ReloadPlaymat && networkAvailable)
    reload();
  else if (!IsTurnedAway())
    LeaveMatchDueToError(Error());
  else if (findingSeat.Ended())
    findingSeat = Start(returnWhereSeated());
}

Steps<Wait> VarneOnlineMatch::returnWhereSeated() {
  const auto hasSeat = std::make_shared<std::optional<bool>>();
  co_yield OwnMatches::FindSeat(game, hasSeat) | WaitingForServer();
  if (hasSeat->value_or(false))
    reload();
  else
    LeaveMatchDueToError(*hasSeat ? Error() : "");
}

void VarneOnlineMatch::reload() {
  if (TicksSince(joinedAt) >= standsAfter) reloadsInARow = 0;
  if (reloadsInARow == mostReloadsInARow)
    return LeaveMatchDueToError(connection->HasAskedForReload() ? "Reloaded in vain" : "");
  LeaveMatch(ChangeToOnlineMatch(game, reloadsInARow + 1));
}

// To ask the machine takes too long for each frame.
void VarneOnlineMatch::lookForNetwork() {
  if (TicksSince(lookedForNetworkAt) < 250) return;
  lookedForNetworkAt = TickCount();
  networkAvailable = Device::Main().Network() != Reachability::None;
}

void VarneOnlineMatch::onDestroy() {
  pausing = answering = nullptr;
  connection->Dispose();
}

}  // namespace client::match
