#include "platform/net/socket.h"

#include <fmt/format.h>

#include <algorithm>
#include <boost/asio/error.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/error.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <cerrno>
#include <ctime>
#include <initializer_list>
#include <limits>
#include <utility>

#include "platform/net/address.h"
#include "platform/net/channel.h"
#include "platform/net/tls_context.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// How many seconds a server may take to accept a connection, and to answer when we close it.
constexpr double ConnectTimeout = 30;
constexpr double CloseTimeout = 5;
// How long a call of Link::step() may last. Otherwise, a server that sends faster than we read would keep the frame
// from ever ending. This is processor time, so a frame reads just as much while other programs keep the machine busy.
constexpr std::clock_t LongestStep = CLOCKS_PER_SEC / 20;

// Returns the context of all sockets, which only runs in Link::step(). It is never destroyed, because its destructor
// would wait for name servers that don't answer.
asio::io_context& sockets() {
  static asio::io_context& context = *new asio::io_context(1);
  return context;
}

// Each connection gets its own context, because the settings differ, and tests add and remove trusted authorities.
asio::ssl::context makeContext(const TlsSettings& tls, const std::string& name) {
  asio::ssl::context context(asio::ssl::context::tls_client);
  context.set_default_verify_paths();
  context.set_verify_mode(asio::ssl::verify_peer);
  Apply(tls, name, context.native_handle());
  return context;
}

// Tells the server which name we call it by. Also requires a certificate for that name, unless `tls.accept` decides.
void expectName(const std::string& name, const TlsSettings& tls, TlsStream& stream) {
  SSL_set_tlsext_host_name(stream.native_handle(), name.c_str());
  if (!tls.accept) stream.set_verify_callback(asio::ssl::host_name_verification(name));
}

class PlainFrames : public FrameChannel<PlainStream> {
 public:
  explicit PlainFrames(Address address) : FrameChannel(sockets()), address(std::move(address)) {}

  asio::awaitable<void> Open() override {
    co_await connect(address.host, address.port);
    co_await stream.async_handshake(address.Authority(), address.target, asio::use_awaitable);
  }

 private:
  const Address address;
};

// A base class, so that the context is created before the stream that uses it.
struct TlsContext {
  TlsSettings tls;
  asio::ssl::context context;
};

class TlsFrames : private TlsContext, public FrameChannel<TlsStream> {
 public:
  TlsFrames(Address address, const TlsSettings& tls)
      : TlsContext{tls, makeContext(tls, address.host)},
        FrameChannel(sockets(), context),
        address(std::move(address)) {}

  asio::awaitable<void> Open() override {
    co_await connect(address.host, address.port);
    expectName(address.host, tls, stream.next_layer());
    co_await stream.next_layer().async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
    co_await stream.async_handshake(address.Authority(), address.target, asio::use_awaitable);
  }

 private:
  const Address address;
};

class TlsBytes : private TlsContext, public Channel {
 public:
  TlsBytes(std::string host, std::string port, std::string name, const TlsSettings& tls)
      : TlsContext{tls, makeContext(tls, name)},
        stream(sockets(), context),
        host(std::move(host)),
        port(std::move(port)),
        name(std::move(name)) {}

  asio::awaitable<void> Open() override {
    co_await connect(host, port);
    expectName(name, tls, stream);
    co_await stream.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
  }

  asio::awaitable<int> Read(std::function<void(std::string)> onMessage) override {
    std::string buffer(8192, '\0');
    while (true) {
      boost::system::error_code error;
      const std::size_t size =
          co_await stream.async_read_some(asio::buffer(buffer), asio::redirect_error(asio::use_awaitable, error));
      if (error == asio::error::eof) co_return NormalClosure;
      if (error) throw boost::system::system_error(error);
      onMessage(buffer.substr(0, size));
    }
  }

 protected:
  PlainStream& lowest() override { return stream.next_layer(); }
  asio::awaitable<void> write(std::string message) override {
    co_await asio::async_write(stream, asio::buffer(message), asio::use_awaitable);
  }
  asio::awaitable<void> writeClose(int) override { co_await stream.async_shutdown(asio::use_awaitable); }

 private:
  TlsStream stream;
  const std::string host;
  const std::string port;
  const std::string name;
};

}  // namespace

// One connection of a socket, from the attempt to connect until the end. The coroutine run() keeps it alive, even after
// the socket was destroyed.
struct Socket::Link : std::enable_shared_from_this<Link> {
  explicit Link(Socket* owner) : owner(owner) {}

  Socket* owner;
  // nullptr until run() has begun.
  std::shared_ptr<Channel> channel;
  double deadline = Clock::Main().RealTime() + ConnectTimeout;
  Subscription stepping = Loop::Main().OnInput.Listen([this] { step(); });
  // The server needs real time to answer, so a simulated clock may not run ahead.
  Subscription clockHold = Loop::Main().HoldClock();

  static asio::awaitable<void> run(std::shared_ptr<Link> link, std::function<std::shared_ptr<Channel>()> makeChannel) {
    int code = Channel::Broken;
    std::string error;
    try {
      link->channel = makeChannel();
      co_await link->channel->Open();
      // If the attempt was given up in the meantime, the socket isn't opened, and the next step() drops the connection.
      if (link->owner && link->owner->state == SocketState::Connecting) {
        link->deadline = std::numeric_limits<double>::infinity();
        link->owner->onOpened();
      }
      code = co_await link->channel->Read([&](std::string message) {
        if (link->owner) link->owner->onReceived(std::move(message));
      });
    } catch (const boost::system::system_error& thrown) {
      error = thrown.code().message();
      if (link->owner) link->owner->failure = thrown.code();
    } catch (const std::exception& thrown) {
      error = thrown.what();
    }
    link->leaveLoop();
    if (link->owner) link->owner->onEnded(code, error);
  }

  void step() {
    // Keeps this object alive, because its coroutine may end during this call.
    const std::shared_ptr<Link> self = shared_from_this();
    sockets().restart();
    const std::clock_t end = std::clock() + LongestStep;
    while (sockets().poll_one() > 0 && std::clock() < end) continue;
    if (!stepping || Clock::Main().RealTime() < deadline) return;
    leaveLoop();
    channel->Drop();
    if (Socket* waiting = std::exchange(owner, nullptr)) {
      waiting->failure = std::make_error_code(std::errc::timed_out);
      waiting->onEnded(Channel::Broken, waiting->state == SocketState::Connecting ? "The server doesn't answer" : "");
    }
  }

  void leaveLoop() {
    stepping = nullptr;
    clockHold = nullptr;
  }
};

void LogNetworkException(std::error_code failure, std::string_view connection, bool networkFailureAsWarning) {
  const auto isOneOf = [failure](std::initializer_list<std::error_code> codes) {
    return std::ranges::any_of(codes, [failure](const std::error_code& code) { return failure == code; });
  };
  const auto isAnyOf = [failure](std::initializer_list<std::errc> kinds) {
    return std::ranges::any_of(kinds, [failure](std::errc kind) { return failure == kind; });
  };
  using enum std::errc;
  // If a peer hangs up, the error is one of these, depending on what was in progress.
  const bool isClosed = isAnyOf({operation_canceled, connection_reset, connection_aborted}) ||
                        isOneOf({asio::error::make_error_code(asio::error::eof),
                                 asio::ssl::error::make_error_code(asio::ssl::error::stream_truncated)});
  if (!failure || isClosed) return;

  const bool isOfNetwork = isAnyOf({network_down, network_unreachable, not_connected, broken_pipe, timed_out,
                                    connection_refused, host_unreachable}) ||
                           isOneOf({{EHOSTDOWN, std::generic_category()},
                                    asio::error::make_error_code(asio::error::host_not_found),
                                    asio::error::make_error_code(asio::error::host_not_found_try_again)});
  const bool isHarmless = isAnyOf({interrupted, operation_would_block, not_a_socket});
  const std::string text = fmt::format("{} has broken: {}", connection, failure.message());
  if (isHarmless || (isOfNetwork && networkFailureAsWarning))
    LogWarning("{}", text);
  else
    LogError("{}", text);
}

Socket::Socket(std::function<std::shared_ptr<Channel>()> makeChannel) : makeChannel(std::move(makeChannel)) {}

Socket::~Socket() {
  if (!link) return;
  link->owner = nullptr;
  if (state == SocketState::Connecting)
    link->deadline = 0;
  else if (state == SocketState::Open)
    Close();
}

void Socket::Connect() {
  if (state != SocketState::Closed) return;
  state = SocketState::Connecting;
  failure = {};
  link = std::make_shared<Link>(this);
  asio::co_spawn(sockets(), Link::run(link, makeChannel), asio::detached);
}

bool Socket::Send(std::string message) {
  if (state != SocketState::Open) return false;
  link->channel->Send(std::move(message));
  return true;
}

void Socket::Close() {
  if (state != SocketState::Connecting && state != SocketState::Open) return;
  const bool wasOpen = state.exchange(SocketState::Closing) == SocketState::Open;
  // An attempt to connect is given up in the next frame.
  link->deadline = wasOpen ? Clock::Main().RealTime() + CloseTimeout : 0;
  if (wasOpen) link->channel->Close(Channel::NormalClosure);
}

void Socket::onOpened() {
  state = SocketState::Open;
  CatchAndLog([&] { OnOpen.Raise(); });
}

void Socket::onReceived(std::string message) {
  inbox.push_back(std::move(message));
  deliver();
}

void Socket::deliver() {
  const std::weak_ptr<void> present = alive;
  while (!inbox.empty() && OnMessage.HasListeners()) {
    std::string message = std::move(inbox.front());
    inbox.pop_front();
    CatchAndLog([&] { OnMessage.Raise(std::move(message)); });
    if (present.expired()) return;
  }
  if (inbox.empty())
    delivery = nullptr;
  else if (!delivery)
    delivery = Loop::Main().OnInput.Listen([this] { deliver(); });
}

void Socket::onEnded(int code, const std::string& error) {
  const std::weak_ptr<void> present = alive;
  // An end that was asked for is no error.
  const bool wanted = state == SocketState::Closing;
  state = SocketState::Closed;
  link = nullptr;
  if (!error.empty() && !wanted) CatchAndLog([&] { OnError.Raise(error); });
  if (!present.expired()) CatchAndLog([&] { OnClose.Raise(code); });
}

WebSocket::WebSocket(std::string address, TlsSettings tls)
    : Socket([address = std::move(address), tls = std::move(tls)]() -> std::shared_ptr<Channel> {
        const Address parts(address);
        if (parts.scheme == "wss") return std::make_shared<TlsFrames>(parts, tls);
        if (parts.scheme == "ws") return std::make_shared<PlainFrames>(parts);
        throw std::invalid_argument("This is no address of a websocket: " + address);
      }) {}

TlsSocket::TlsSocket(std::string host, int port, std::string name, TlsSettings tls)
    : Socket([=]() -> std::shared_ptr<Channel> {
        return std::make_shared<TlsBytes>(host, std::to_string(port), name, tls);
      }) {}

}  // namespace platform
