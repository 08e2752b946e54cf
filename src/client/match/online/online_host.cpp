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

// How often the match may be reloaded in a row. The count begins again when the player answers, or when the match has
// run for `standsAfter` milliseconds.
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

// Returns how many entities the message adds. For a GameResults message, returns the number of its results.
int entitiesAddedBy(const IGameMessage* message) {
  if (const auto* ending = dynamic_cast<const GameResults*>(message)) return static_cast<int>(ending->results.size());
  const auto* state = dynamic_cast<const SerializedGameState*>(message);
  return state ? CountEntities(state->entities) : dynamic_cast<const EntityAdded*>(message) ? 1 : 0;
}

// Returns whether this is a message about the people at the table, such as a line of the chat. A host may send such
// messages in addition to those of the match itself.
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

// Unless the match is live, the notification waits while a dialog is open. If the player leaves the match meanwhile,
// the menus show the notification.
bool VarneOnlineMatch::Notified(GameID) { return live || !DialogIsOpen(); }

void VarneOnlineMatch::HandleStuckMatch() { connection->AskForReload(); }

// The service doesn't acknowledge ResignPBMGame, which gets lost on a connection that has died unnoticed. So GiveUp()
// makes sure that the service knows.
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
  // Without an error, the user probably still has the seat, and is led back to the match.
  if (error.empty()) {
    OwnMatches::Find().Return(game);
    LeaveMatch(StepsOf(ReturnToLanding() | BehindCurtain()));
  } else {
    // If the service has refused the user, the seat is gone. Otherwise the match can't be shown on this device, the
    // user has opened it on another device, or they did nothing for too long. In these cases, the user isn't taken back
    // automatically, because that might fail again, or disconnect the other device.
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
  // When the match is over, or the player is leaving it, a lost connection is no error. But if the service hasn't
  // received all answers of a player who leaves, the connection must still be repaired.
  const bool isOver = Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd();
  if (isOver) OwnMatches::Find().Hear(game, Seat::Gone);
  connection->gameOver = isOver || (Leaving() && connection->AllArrived());
  lookForNetwork();
  connection->Update(networkAvailable);
  VarneMatch::onUpdate();
}

// Passes a message on to its listeners, but only if it belongs to this match. SessionProvider also has listeners for
// news, notifications and announcements. The host of a match must not be able to send messages to these.
void VarneOnlineMatch::hear(const ObjectPtr& message) {
  const auto told = std::dynamic_pointer_cast<IGameMessage>(message);
  if (told ? told->Game() != game : !isOfTable(*message))
    return LogWarning("[VarneOnlineMatch] Ignoring a {} that is not of this match", message->Class().name);
  const GameMessagePtr carried = Unwrapped(told);
  if ((entities += entitiesAddedBy(carried.get())) > MostEntities) return HandleStuckMatch();
  // After the user has resigned, a message with their new rating arrives. It may be wrapped in another message of the
  // match. The messages of the match are no longer shown by then, so the rating is shown here.
  const auto* lost = dynamic_cast<const ResignedFromGame*>(carried.get());
  if (lost && !std::exchange(rated, true)) tellOfRating(*lost);
  SessionProvider::Find().DispatchOfflineMessage(message);
}

void VarneOnlineMatch::leaveOrReload() {
  // A user who is typing in a dialog may finish first. Otherwise the dialog would close, and the next keys would answer
  // questions.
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

// Checks the network only four times a second, because a check takes too long to make one in each frame.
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
