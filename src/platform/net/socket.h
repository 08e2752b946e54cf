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

// A lasting connection to a server. The main loop drives it, so nothing here blocks, and events are raised on that
// loop. A listener may do anything with the socket, even destroy it.
class Socket {
 public:
  // Closes the connection without raising another event. Messages that were passed to Send() still go out, as long as
  // the loop runs.
  virtual ~Socket();
  Socket(const Socket&) = delete;
  Socket& operator=(const Socket&) = delete;

  // Begins to connect; OnOpen or OnClose will follow. Does nothing unless the socket is closed. A socket can connect
  // any number of times.
  void Connect();

  // Sends a message, after all earlier ones. Returns false, and sends nothing, if the socket isn't open.
  bool Send(std::string message);

  // Closes the connection once everything is sent; OnClose will follow, at the latest after some seconds.
  void Close();

  // May be called on any thread.
  SocketState State() const { return state; }

  Event<> OnOpen;
  // Raised for each message from the server, in order. Messages are kept until somebody listens.
  Event<std::string> OnMessage;
  // Raised with a description of what went wrong. OnClose always follows.
  Event<std::string> OnError;
  // Raised when a connection ends or can't be made. The argument is the code that either side closed it with, 1000 for
  // a normal end, 1005 if the server gave no code, or 1006 if the connection broke or was never made.
  Event<int> OnClose;

  // Returns the error that the last connection broke with, if any.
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
  // While the inbox isn't empty, this checks in each frame whether OnMessage has a listener.
  Subscription delivery;
  std::shared_ptr<void> alive = std::make_shared<bool>();
};

// Logs the error that a connection broke with. If `networkFailureAsWarning` is true, faults of the network are only
// logged as warnings. Logs nothing if either side has closed the connection.
void LogNetworkException(std::error_code failure, std::string_view connection, bool networkFailureAsWarning);

// Exchanges texts with a server at "wss://host:port/path", or without encryption at "ws://...".
class WebSocket : public Socket {
 public:
  explicit WebSocket(std::string address, TlsSettings tls = {});
};

// Exchanges bytes over an encrypted connection. OnMessage gets them in pieces of any size, not as they were sent.
class TlsSocket : public Socket {
 public:
  // The server's certificate must be valid for `name`, which may differ from `host`.
  TlsSocket(std::string host, int port, std::string name, TlsSettings tls = {});
};

}  // namespace platform
