#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/online/session/session_provider.h"

namespace client::online {

class KVLWebSocket;

// The connection to the lobby, where players meet before a match exists. It is a service in the scene of the menus, and
// ends with that scene. Its messages are in foundation/messages/lobby.h and client/online/social/lobby_chat.h.
//
// Listeners get a Connected each time the user has been registered with the lobby. If the lobby itself closes the
// connection, this class reconnects, and listeners get another Connected. If the connection is lost in any other way,
// such as a network failure, the session ends. When a session that was Initialized() has ended, listeners get a single
// Disconnected.
class LobbySessionProvider final : public SessionProvider {
 public:
  LobbySessionProvider();
  ~LobbySessionProvider() override;

  // Starts to connect, unless there is a connection already or one is being opened.
  void Initialize(std::string lobbyUrl);
  // Returns whether the first connection is still being opened. If that fails, this and Initialized() both return
  // false.
  bool Connecting() const { return socket && !registered; }
  // Whether messages may be written.
  bool Initialized() const override { return registered; }

  // Throws before it is Initialized().
  void Write(ObjectPtr message) override;
  // Closes the connection. If Initialized() was true, the listeners get a Disconnected before this function returns.
  void Terminate(DisconnectReasons reason) override;

  // Raised when the user leaves the lobby or signs out, while messages can still be sent to the lobby.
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
  // True from a reconnect until the next message from the lobby. If the lobby closes the connection before that, this
  // class doesn't reconnect again, because that could go on forever.
  bool retried = false;
  // Messages that were written between two connections. They have to wait until the user is registered again.
  std::vector<ObjectPtr> unsent;
};

}  // namespace client::online
