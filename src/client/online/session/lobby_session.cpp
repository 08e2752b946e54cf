/*
 * Runs the lobby's web socket and turns its events into calls of the base class's listeners.
 * Initialize() connects, opened() registers the user and announces Connected, received() delivers
 * messages, and closed() either reconnects or ends the session through Terminate(). After a
 * reconnect, the same path through opened() registers the user again.
 */
#include "client/online/session/lobby_session.h"

#include <stdexcept>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "client/online/web/client_version.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/lobby.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::online {
namespace {

constexpr int abnormalClosure = 1006, refusal = 1008;
constexpr int socketInterrupted = 10004;

}  // namespace

LobbySessionProvider::LobbySessionProvider() = default;
LobbySessionProvider::~LobbySessionProvider() = default;

void LobbySessionProvider::Initialize(std::string lobbyUrl) {
  if (socket) return;
  socket = std::make_unique<KVLWebSocket>(std::move(lobbyUrl));
  socketEvents.push_back(socket->OnOpen.Listen([this] { opened(); }));
  socketEvents.push_back(socket->OnError.Listen(
      [this](const std::string& reason) { LogInfo("The connection to {} has failed: {}", socket->URL, reason); }));
  socketEvents.push_back(socket->OnClose.Listen([this](int code) { closed(code); }));
  socketEvents.push_back(socket->ListenToMessages([this](const std::string& frame) { received(frame); }));
  socket->Connect();
}

void LobbySessionProvider::Write(ObjectPtr message) {
  if (!registered) throw std::logic_error("Session not initialized.");
  // `registered` stays true during a reconnect, so a message can arrive here while the socket
  // isn't open; opened() sends it later.
  if (socket->ReadyState() == SocketState::Open)
    socket->Write(message);
  else
    unsent.push_back(std::move(message));
}

void LobbySessionProvider::Terminate(DisconnectReasons reason) {
  // Kept because disposeSocket() clears the flag. The state is reset before Disconnected goes out,
  // so a listener that calls Initialize() from there gets a new socket.
  const bool wasRegistered = registered;
  if (registered && reason == DisconnectReasons::Logout) OnLeaving.Raise();
  disposeSocket();
  if (wasRegistered) dispatch(GenerateDisconnect(reason, socketInterrupted), /*logUnhandled=*/false);
}

void LobbySessionProvider::opened() {
  RegisterLobbyUser user;
  user.token = AccountProvider::Token();
  user.metadata = {{"clientVersion", ClientVersion::Main().Version},
                   {"clientPlatform", EnumUtil::ToString(Device::Main().facts.platform)}};
  socket->Write(user);
  // These follow the registration in the order in which they were written, and before anything
  // that a listener of Connected writes.
  for (const ObjectPtr& message : std::exchange(unsent, {})) socket->Write(message);
  registered = true;
  dispatch(std::make_shared<Connected>(), /*logUnhandled=*/false);
}

void LobbySessionProvider::received(const std::string& frame) {
  const ObjectPtr message = JSON::Deserialize<NetworkMessageEvent>(frame);
  if (!message) return;
  // A frame that yields no message has already returned, so it doesn't earn another reconnect.
  retried = false;
  deliver(message, /*logUnhandled=*/false);
}

void LobbySessionProvider::closed(int code) {
  auto* accounts = Finder::TryFind<AccountProvider>();
  if (code == refusal && accounts) accounts->ReportRefusedToken();
  if (code == abnormalClosure) return Terminate(DisconnectReasons::Error);
  // The first close sets `retried` and reconnects; a second one with no message in between ends
  // the session here.
  if (std::exchange(retried, true)) return Terminate(DisconnectReasons::Timeout);
  socket->Reconnect();
}

void LobbySessionProvider::onDestroy() {
  SessionProvider::onDestroy();
  disposeSocket();
}

void LobbySessionProvider::disposeSocket() {
  socketEvents.clear();
  socket.reset();
  unsent.clear();
  registered = retried = false;
}

DESCRIBE_RECORD(LobbySessionProvider, void)

}  // namespace client::online
