#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/online/sockets/typed_message_dispatcher.h"
#include "platform/net/socket.h"

namespace client::online {

VORN_ENUM(PlatformSocketState, Disconnected, Connecting, Connected, Authenticated, Closing);

// A connection to the social service. It shows the token as soon as it is open, and hands what comes to its dispatcher,
// with a SocketConnected before and a SocketDisconnected after. A handler may destroy it; that closes it, and nothing
// more is heard.
class PlatformWebSocket {
 public:
  // `client` is the name of the game, as the service knows it.
  PlatformWebSocket(const std::string& url, std::string client);

  // Begins to connect if it is disconnected. In any state, `token` is the one to show the next time it opens.
  void Connect(std::shared_ptr<const PlatformToken> token);
  // A message that can't be sent in this state is logged and dropped. One that needs no authentication may be written
  // while it connects, and waits.
  void Write(const OutgoingWebSocketMessage& message);
  // Closes it in order. What still comes isn't handed on.
  void Disconnect();

  PlatformSocketState State() const { return state; }
  // Whether it is open, authenticated or not.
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
