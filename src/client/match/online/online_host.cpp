#include "client/match/online/online_host.h"

#include <fmt/format.h>

#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/message_queue.h"
#include "client/online/session/session_provider.h"
#include "client/online/sockets/joining.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "client/online/sockets/live_connection.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/live_match.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "runtime/log.h"
#include "runtime/ticks.h"

namespace client::match {
namespace {

// A reload has helped when the player has answered since, or the match has stood for so many milliseconds.
constexpr int mostReloadsInARow = 2, standsAfter = 90000;

}  // namespace

VarneOnlineMatch::VarneOnlineMatch() = default;

VarneOnlineMatch::~VarneOnlineMatch() = default;

void VarneOnlineMatch::Configure(KVLPlayerSession seat, std::unique_ptr<KVLWebSocket> socket, int reloads) {
  reloadsInARow = reloads;
  joinedAt = TickCount();
  answering = Selection::Get().SelectionEnded.Listen([this](const RootSelection& question) {
    if (question.ResponseSent()) reloadsInARow = 0;
  });
  rating = SessionProvider::Find().AddListener<ResignedFromGame>([](const ResignedFromGame& lost) {
    Execute(ShowMessage(LocalizedString("match.resigned.rating",
                                        {fmt::format("{:+}", lost.eloChange), std::to_string(lost.newEloRating)}),
                        "match.resigned.title", KavonModalScope::Application));
  });
  game = seat.gameSession.Game();
  live = online::IsLive(seat.gameSession);
  connection = std::make_unique<LiveConnection>(std::move(socket), std::move(seat));
  pausing =
      Platform::Main().OnPause.Listen([this](bool paused) { paused ? connection->Pause() : connection->Resume(); });
}

void VarneOnlineMatch::WriteAnswer(Value message) { connection->Write(message); }

void VarneOnlineMatch::LostTrack() { connection->AskForReload(); }

void VarneOnlineMatch::Resign() {
  // A connection that is down won't be back before it goes with the scene.
  if (connection->Joined())
    Write(std::make_shared<ResignPBMGame>(game));
  else
    Execute(ResignFromGameRequest(game));
}

Steps<Wait> VarneOnlineMatch::LeavePlaymatWithoutResigning() {
  if (live)
    Resign();
  else
    Write(std::make_shared<LeaveWithoutResigningSession>());
  co_return;
}

void VarneOnlineMatch::LeaveMatchDueToError(std::string error) {
  if (std::exchange(Leaving, true)) return;
  connection->Dispose();
  // Without a word from the service, it is only the connection that is lost.
  if (error.empty())
    Execute(ReturnToLanding() | BehindCurtain() | Then(OfferWayBack(game)));
  else
    Execute(KavonLeaveMatchDueToError(std::move(error)));
}

bool VarneOnlineMatch::Interrupted() const {
  return !Leaving && !connection->gameOver && !(networkAvailable && connection->Joined());
}

bool VarneOnlineMatch::AwaitsService() const { return !Leaving && !connection->AllArrived(); }

bool VarneOnlineMatch::HasGivenUp() const {
  return connection->Behaviour() != ReconnectBehaviour::None && !connection->gameOver;
}

const std::string& VarneOnlineMatch::Error() const { return connection->GameErrorMessage(); }

void VarneOnlineMatch::onUpdate() {
  while (const ObjectPtr message = connection->TakeMessage())
    CatchAndLog([&] { SessionProvider::Find().DispatchOfflineMessage(message); });
  // The service may hang up on whoever has the results, or leaves.
  connection->gameOver = Leaving || Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd();
  lookForNetwork();
  connection->Update(networkAvailable);

  // Whoever is still entering sees to a failure, too.
  if (!HasGivenUp() || Whereabouts::Now() == Place::EnteringMatch) return;
  if (connection->Behaviour() == ReconnectBehaviour::ReloadPlaymat && networkAvailable)
    reload();
  else
    LeaveMatchDueToError(Error());
}

void VarneOnlineMatch::reload() {
  if (TicksSince(joinedAt) >= standsAfter) reloadsInARow = 0;
  if (reloadsInARow == mostReloadsInARow) return LeaveMatchDueToError("Reloaded in vain");
  Leaving = true;
  Execute(ChangeToOnlineMatch(game, reloadsInARow + 1));
}

// To ask the machine takes too long for each frame.
void VarneOnlineMatch::lookForNetwork() {
  if (TicksSince(lookedForNetworkAt) < 250) return;
  lookedForNetworkAt = TickCount();
  networkAvailable = Device::Main().Network() != Reachability::None;
}

void VarneOnlineMatch::onDestroy() {
  pausing = answering = rating = nullptr;
  connection->Dispose();
}

}  // namespace client::match
