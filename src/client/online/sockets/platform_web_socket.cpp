#include "client/online/sockets/platform_web_socket.h"

#include <utility>

#include "client/core/logging/foreign_text.h"
#include "runtime/log.h"

namespace client::online {

PlatformWebSocket::PlatformWebSocket(const std::string& url, std::string client)
    : socket(url), client(std::move(client)) {
  LogInfo("PlatformWebSocket: url: '{}'", url);
  listening = {socket.OnOpen.Listen([this] { onOpen(); }),
               socket.OnMessage.Listen([this](const std::string& frame) { onFrame(frame); }),
               socket.OnClose.Listen([this](int code) { onClose(code); }),
               // The first handler for this message, so that all later ones find the socket authenticated.
               Dispatcher.AddHandler<incoming::Authenticated>(
                   [this](const auto&) { state = PlatformSocketState::Authenticated; })};
}

void PlatformWebSocket::Connect(std::shared_ptr<const PlatformToken> newToken) {
  token = std::move(newToken);
  if (state != PlatformSocketState::Disconnected) return;
  state = PlatformSocketState::Connecting;
  socket.Connect();
}

void PlatformWebSocket::Write(const OutgoingWebSocketMessage& message) {
  using enum PlatformSocketState;
  if (state == Disconnected || state == Closing)
    LogError("Trying to send a message when the socket is disconnected!");
  else if (message.RequiresAuthentication && state != Authenticated)
    LogError("Trying to send a message that requires authentication before the user is authenticated!");
  else if (state == Connecting)
    waitingFrames.push_back(message.Frame());
  else
    socket.Send(message.Frame());
}

void PlatformWebSocket::Disconnect() {
  LogInfo("PlatformWebSocket.Disconnect State: {}", EnumUtil::ToString(state));
  if (state == PlatformSocketState::Disconnected) return;
  state = PlatformSocketState::Closing;
  waitingFrames.clear();
  socket.Close();
}

void PlatformWebSocket::onOpen() {
  state = PlatformSocketState::Connected;
  for (std::string& frame : std::exchange(waitingFrames, {})) socket.Send(std::move(frame));
  Write(outgoing::Authenticate(client, *token));
  Dispatcher.Dispatch(SocketConnected());
}

void PlatformWebSocket::onFrame(std::string_view frame) {
  // Ignores messages that were on their way when the user signed out, because they would fill the list of friends
  // again.
  if (!Connected()) return;
  std::shared_ptr<TypedMessage> message;
  try {
    message = DecodePlatformFrame(frame);
  } catch (const std::exception& error) {
    LogWarning("A frame of the social service can't be read: {}", ForLog(error.what()));
  }
  if (message) Dispatcher.Dispatch(*message);
}

void PlatformWebSocket::onClose(int code) {
  constexpr int normalClosure = 1000;
  SocketDisconnected event;
  // After Disconnect(), the connection always counts as closed properly. `code` can't be used for that: it may say that
  // the connection broke, for example if the service didn't confirm the end.
  event.Clean = code == normalClosure || state == PlatformSocketState::Closing;
  state = PlatformSocketState::Disconnected;
  Dispatcher.Dispatch(event);
}

}  // namespace client::online
