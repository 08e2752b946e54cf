#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/online/session/session_provider.h"

namespace client::online {

class KVLWebSocket;

// The connection to the lobby, where players gather before there is a match. It is a service of the menus, and ends
// with their scene. Its messages are those of foundation/messages/lobby.h, and the lobby's chat.
//
// Its listeners hear Connected each time it has introduced the user, which is also after a connection that the lobby
// has closed in good order was made anew; and Disconnected once, when a session that was Initialized() has ended.
class LobbySessionProvider final : public SessionProvider {
 public:
  LobbySessionProvider();
  ~LobbySessionProvider() override;

  // Begins to connect, unless it has a connection or is making one.
  void Initialize(std::string lobbyUrl);
  // The first connection is still being made. When that fails, neither this nor Initialized() holds.
  bool Connecting() const { return socket && !registered; }
  // Whether messages may be written.
  bool Initialized() const override { return registered; }

  // Throws before it is Initialized().
  void Write(ObjectPtr message) override;
  // The listeners have heard of it when this returns.
  void Terminate(DisconnectReasons reason) override;

  // The user leaves, and the lobby can still be told something.
  Event<> OnLeaving;

  RECORD(LobbySessionProvider);

 private:
  void onDestroy() override;
  void opened();
  void received(const std::string& frame);
  void closed(int code);
  void disposeSocket();

  std::unique_ptr<KVLWebSocket> socket;
  std::vector<Subscription> socketEvents;
  bool registered = false;
  // Nothing has been heard since the connection was made anew, so there is no use in doing that again.
  bool retried = false;
  // What was written between two connections: the lobby takes nothing before it knows the user.
  std::vector<ObjectPtr> unsent;
};

}  // namespace client::online
