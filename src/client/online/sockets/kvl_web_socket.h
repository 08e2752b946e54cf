#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <system_error>
#include <vector>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "platform/net/socket.h"

namespace client::online {

// A websocket for the lobby and for online matches. Written messages wait until it is open, received frames wait until
// somebody listens, and it can reconnect. Numbering, acknowledgements and pings are left to its users.
//
// Its events are raised on the main loop. A listener may do anything with the socket, even destroy it.
class KVLWebSocket {
 public:
  // Creates the socket without connecting it.
  explicit KVLWebSocket(std::string url, TlsSettings tls = {});
  KVLWebSocket(const KVLWebSocket&) = delete;
  KVLWebSocket& operator=(const KVLWebSocket&) = delete;

  const std::string URL;

  // Begins to connect, if it is closed. OnOpen or OnClose follows within half a minute.
  void Connect();
  // Drops the current connection without any further events, and begins to connect again.
  void Reconnect();
  // Sends a text as it is, or a message as its JSON text: at once if the connection is open, else when it next opens,
  // and always in order. A message that can't be written as JSON is logged and not sent.
  void Write(std::string text);
  void Write(const Object& message);
  void Write(const ObjectPtr& message);
  // Closes the connection. OnClose is raised a little later, when the connection has ended. Does nothing if the
  // connection is closed already.
  void Close();
  // Closes the socket permanently. Waiting messages aren't sent, only OnClose is still raised, and Connect(),
  // Reconnect() and Write() throw. Destroying the socket closes it as well, but without OnClose.
  void Dispose();

  SocketState ReadyState() const { return socket->State(); }
  // Returns whether the connection is open or closing. False after Dispose().
  bool IsConnected() const;
  bool Disposed() const { return disposed; }
  // Returns the error that broke the last connection, if it broke.
  std::error_code Failure() const { return socket->Failure(); }

  Event<> OnOpen;
  // Raised with a description of the error. OnClose always follows.
  Event<std::string> OnError;
  // Raised with the code that either side closed the connection with, such as 1000 for a normal end. The code is 1006
  // if the connection broke or couldn't be made.
  Event<int> OnClose;

  // Calls `listener` at once for each frame in `messageQueue`, and later for each new one while the returned
  // Subscription exists.
  [[nodiscard]] Subscription ListenToMessages(std::function<void(std::string)> listener);
  // The frames that arrived while nobody listened, the oldest first. Code that doesn't listen may read and remove them.
  std::deque<std::string> messageQueue;

 private:
  void makeSocket();
  void receive(std::string frame);
  void sendWhatWaits();
  void refuseWhenDisposed(const char* operation) const;

  const TlsSettings tls;
  std::unique_ptr<WebSocket> socket;
  std::vector<Subscription> socketEvents;
  Event<std::string> onMessage;
  std::deque<std::string> sendQueue;
  bool disposed = false;
  std::shared_ptr<void> alive = std::make_shared<bool>();
};

}  // namespace client::online
