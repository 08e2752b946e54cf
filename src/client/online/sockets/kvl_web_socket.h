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

// The connection of the lobby and of a live match: a websocket whose writes wait for it to be open, whose frames wait
// for a listener, and which can start afresh. Counting, acknowledging and keeping alive are its users' business.
//
// Its events come in the main loop, and a listener may do anything with it, even destroy it.
class KVLWebSocket {
 public:
  // It doesn't connect yet.
  explicit KVLWebSocket(std::string url, TlsSettings tls = {});
  KVLWebSocket(const KVLWebSocket&) = delete;
  KVLWebSocket& operator=(const KVLWebSocket&) = delete;

  const std::string URL;

  // Begins to connect, if it is closed. OnOpen or OnClose follows within half a minute.
  void Connect();
  // Lets go of the connection, of which no more is heard, and begins another one.
  void Reconnect();
  // Sends a text as it is, or a message as its JSON text: at once if the connection is open, else when it next opens,
  // and always in order. A message that has no JSON text is logged and left out.
  void Write(std::string text);
  void Write(const Object& message);
  void Write(const ObjectPtr& message);
  // OnClose follows, unless it is closed already.
  void Close();
  // Closes it for good: what waits isn't sent, OnClose is all that is still heard, and Connect, Reconnect and Write
  // throw. Destroying it closes it as well, without the event.
  void Dispose();

  SocketState ReadyState() const { return socket->State(); }
  // Open, or closing.
  bool IsConnected() const;
  bool Disposed() const { return disposed; }
  // What the last connection broke with, if it did.
  std::error_code Failure() const { return socket->Failure(); }

  Event<> OnOpen;
  // What went wrong, in words. OnClose always follows.
  Event<std::string> OnError;
  // 1000 for the usual end; 1006 when the connection broke or never came to be.
  Event<int> OnClose;

  // `listener` gets the frames of `messageQueue` within this call, and from then on those that come, for as long as the
  // answer is held.
  [[nodiscard]] Subscription ListenToMessages(std::function<void(std::string)> listener);
  // The frames that came while nobody listened, the oldest first. Whoever doesn't listen may look and take.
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
