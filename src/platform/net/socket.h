#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <system_error>

#include "foundation/util/enum_names.h"
#include "platform/net/tls.h"
#include "platform/platform.h"
#include "runtime/event.h"

namespace platform {

class Channel;

VORN_ENUM(SocketState, Connecting, Open, Closing, Closed);

// A lasting connection to a server. It is stepped by the main loop: nothing here blocks, and the events come there.
// What stands in a listener may do anything with it, even destroy it.
class Socket {
 public:
  // Lets go without another event. What was sent still goes out, as long as the loop runs.
  virtual ~Socket();
  Socket(const Socket&) = delete;
  Socket& operator=(const Socket&) = delete;

  // Begins to connect; OnOpen or OnClose will follow. Only a closed socket can do it, and it can do it again and again.
  void Connect();

  // Hands over a message, to be sent after all before it. Answers false, and takes nothing, when the socket isn't open.
  bool Send(std::string message);

  // Closes it once everything is sent; OnClose will follow, at the latest after some seconds.
  void Close();

  // May be asked on any thread.
  SocketState State() const { return state; }

  Event<> OnOpen;
  // What came from the server, in order. It is kept until somebody listens.
  Event<std::string> OnMessage;
  // What went wrong, in words. OnClose always follows.
  Event<std::string> OnError;
  // Ends each connection, and each attempt at one: with the code that either side closed it with, 1000 for the usual
  // end, or with 1006 when it broke or never came to be.
  Event<int> OnClose;

  // What the last connection broke with, if it did.
  std::error_code Failure() const { return failure; }

 protected:
  explicit Socket(std::function<std::shared_ptr<Channel>()> makeChannel);

 private:
  struct Link;

  void onOpened();
  void onReceived(std::string message);
  void onEnded(int code, const std::string& error);
  void deliver();

  const std::function<std::shared_ptr<Channel>()> makeChannel;
  std::atomic<SocketState> state = SocketState::Closed;
  std::error_code failure;
  std::shared_ptr<Link> link;
  std::deque<std::string> inbox;
  // Looks for a listener in each frame while the inbox holds anything.
  Subscription delivery;
  std::shared_ptr<void> alive = std::make_shared<bool>();
};

// Tells the log what a connection broke with. What the network is to blame for is only a warning, if so wanted; nothing
// is said of one that either side has closed.
void LogNetworkException(std::error_code failure, std::string_view connection, bool networkFailureAsWarning);

// Exchanges texts with a server at "wss://host:port/path", or without encryption at "ws://...".
class WebSocket : public Socket {
 public:
  explicit WebSocket(std::string address, TlsSettings tls = {});
};

// Exchanges bytes over an encrypted connection. They come in pieces that say nothing of how they were sent.
class TlsSocket : public Socket {
 public:
  // The server's certificate must stand for `name`, which need not be the host.
  TlsSocket(std::string host, int port, std::string name, TlsSettings tls = {});
};

}  // namespace platform
