#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/online/sockets/typed_message_dispatcher.h"
#include "platform/net/socket.h"

namespace client::online {

VORN_ENUM(PlatformSocketState, Disconnected, Connecting, Connected, Authenticated, Closing);

// A connection to the social service. It sends the user's token as soon as it is open, and passes all messages to its
// dispatcher, with a SocketConnected before and a SocketDisconnected after them. A handler may destroy the socket,
// which closes it without further messages.
class PlatformWebSocket {
 public:
  // `client` is the name of the game, as the service knows it.
  PlatformWebSocket(const std::string& url, std::string client);

  // Stores `token`, which is sent when the socket next opens. If the socket is disconnected, also begins to connect.
  void Connect(std::shared_ptr<const PlatformToken> token);
  // Sends a message now, or as soon as the socket has connected. Logs an error and drops the message if the socket is
  // disconnected or closing, or if the message requires authentication and this hasn't happened yet.
  void Write(const OutgoingWebSocketMessage& message);
  // Closes the connection properly. Messages that still arrive from the service are ignored.
  void Disconnect();

  PlatformSocketState State() const { return state; }
  // Returns whether the connection is open. The service may not have accepted the user's token yet.
  bool Connected() const {
    return state == PlatformSocketState::Connected || state == PlatformSocketState::Authenticated;
  }

  TypedMessageDispatcher Dispatcher;

 private:
  void onOpen();
  void onFrame(std::string_view frame);
  void onClose(int code);

  WebSocket socket;
  const std::string client;
  std::shared_ptr<const PlatformToken> token;
  PlatformSocketState state = PlatformSocketState::Disconnected;
  std::vector<std::string> waitingFrames;
  std::vector<Subscription> listening;
};

}  // namespace client::online
