#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/platform.h"

// The client's end of a connection, or that of a test server. Only the sources of this folder and of the test servers
// include this file, because its headers take long to compile.

namespace platform {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using PlainStream = asio::ip::tcp::socket;
using TlsStream = asio::ssl::stream<PlainStream>;

class Channel : public std::enable_shared_from_this<Channel> {
 public:
  static constexpr int NormalClosure = 1000;
  static constexpr int NoCode = 1005;
  static constexpr int Broken = 1006;

  virtual ~Channel() = default;

  // Connects to the server. Throws when that fails.
  virtual asio::awaitable<void> Open() = 0;
  // Calls `onMessage` for each message until the connection ends. Returns the code that it was closed with, and throws
  // if it broke.
  virtual asio::awaitable<int> Read(std::function<void(std::string)> onMessage) = 0;

  // Messages are sent in the order of these calls, and all of them before the connection is closed.
  void Send(std::string message) {
    outbox.push_back(std::move(message));
    startWriting();
  }
  void Close(int code) {
    closeCode = code;
    startWriting();
  }
  // Breaks the connection. This may be called at any moment, and all pending operations then fail with an error.
  void Drop() {
    dropped = true;
    closeLowest();
  }

 protected:
  virtual PlainStream& lowest() = 0;
  virtual asio::awaitable<void> write(std::string message) = 0;
  virtual asio::awaitable<void> writeClose(int code) = 0;

  asio::awaitable<void> connect(std::string host, std::string port) {
    const Places places = co_await find(host, port);
    boost::system::error_code error = asio::error::host_not_found;
    for (const auto& place : places) {
      // async_connect() would open a socket again that Drop() has closed.
      if (dropped) throw boost::system::system_error(asio::error::operation_aborted);
      // Gives up on an address after a while, and tries the next one. Behind many routers, IPv6 addresses lead nowhere.
      const auto attempt = std::make_shared<bool>(true);
      asio::steady_timer limit(lowest().get_executor(), std::chrono::seconds(4));
      limit.async_wait([this, waiting = std::weak_ptr(attempt)](boost::system::error_code stopped) {
        if (!stopped && !waiting.expired()) closeLowest();
      });
      co_await lowest().async_connect(place, asio::redirect_error(asio::use_awaitable, error));
      if (!error) break;
      if (error == asio::error::operation_aborted) error = asio::error::timed_out;
      closeLowest();
    }
    if (error) throw boost::system::system_error(error);
    lowest().set_option(asio::ip::tcp::no_delay(true));
  }

 private:
  using Places = std::vector<asio::ip::tcp::endpoint>;

  // Returns the endpoints of a host. Only names of other machines are looked up. This happens on another thread, and
  // takes time even if the loop's clock is simulated. "localhost" is always this machine, as it is for web requests.
  static asio::awaitable<Places> find(std::string host, std::string port) {
    using namespace asio::ip;
    const auto number = static_cast<port_type>(std::stoi(port));
    if (host == "localhost") co_return Places{{address_v4::loopback(), number}, {address_v6::loopback(), number}};
    boost::system::error_code isName;
    const address known = make_address(host, isName);
    if (!isName) co_return Places{{known, number}};
    tcp::resolver resolver(co_await asio::this_coro::executor);
    const auto found = co_await resolver.async_resolve(host, port, asio::use_awaitable);
    co_return Places(found.begin(), found.end());
  }

  void closeLowest() {
    boost::system::error_code ignored;
    lowest().close(ignored);
  }

  void startWriting() {
    if (std::exchange(writing, true)) return;
    // Errors are ignored here, because Read() fails as well then.
    asio::co_spawn(lowest().get_executor(), writeAll(shared_from_this()), [](const std::exception_ptr&) {});
  }

  static asio::awaitable<void> writeAll(std::shared_ptr<Channel> self) {
    while (!self->outbox.empty()) {
      std::string message = std::move(self->outbox.front());
      self->outbox.pop_front();
      co_await self->write(std::move(message));
    }
    self->writing = false;
    if (self->closeCode) co_await self->writeClose(*std::exchange(self->closeCode, std::nullopt));
  }

  bool dropped = false;
  std::deque<std::string> outbox;
  std::optional<int> closeCode;
  bool writing = false;
};

// A channel that sends each message as a websocket message.
template <class Stream>
class FrameChannel : public Channel {
 public:
  template <class... Args>
  explicit FrameChannel(Args&&... args) : stream(std::forward<Args>(args)...) {
    // Messages are compressed, because the state of a match is some hundred kilobytes of text, too much for a slow
    // connection.
    websocket::permessage_deflate compression;
    compression.client_enable = compression.server_enable = true;
    stream.set_option(compression);
    // By default, the library also names window sizes for the compression, and some servers reject such clients.
    stream.set_option(websocket::stream_base::decorator([](websocket::request_type& request) {
      request.set(boost::beast::http::field::sec_websocket_extensions, "permessage-deflate");
    }));
  }

  asio::awaitable<void> Open() override { co_return; }

  asio::awaitable<int> Read(std::function<void(std::string)> onMessage) override {
    // Some peers send a close frame but never hang up, so we wait only five seconds for that. Others vanish without a
    // close frame, so a silent peer is sent a ping.
    stream.set_option(websocket::stream_base::timeout{std::chrono::seconds(5), std::chrono::seconds(30), true});
    // In bytes. Messages are limited because everything else waits while one is read.
    constexpr std::size_t Longest = std::size_t{4} << 20;
    stream.read_message_max(Longest);
    // The buffer is one byte longer than the longest message. If a compressed message filled the buffer, the library
    // would misread the next message.
    //
    // The buffer has a fixed size. If it could grow, it would get as large as a compressed frame claims to be.
    const auto text = std::make_unique_for_overwrite<char[]>(Longest + 1);
    std::size_t size = 0;
    while (true) {
      boost::system::error_code error;
      size += co_await stream.async_read_some(asio::buffer(text.get() + size, Longest + 1 - size),
                                              asio::redirect_error(asio::use_awaitable, error));
      // If the peer has sent a close frame, its code counts, however the connection ended after that.
      if (error && stream.reason().code != websocket::close_code::none) co_return stream.reason().code;
      if (error == websocket::error::closed) co_return NoCode;
      if (error) throw boost::system::system_error(error);
      if (stream.is_message_done()) onMessage({text.get(), std::exchange(size, 0)});
    }
  }

  websocket::stream<Stream> stream;

 protected:
  PlainStream& lowest() override { return boost::beast::get_lowest_layer(stream); }
  asio::awaitable<void> write(std::string message) override {
    co_await stream.async_write(asio::buffer(message), asio::use_awaitable);
  }
  asio::awaitable<void> writeClose(int code) override {
    co_await stream.async_close(static_cast<websocket::close_code>(code), asio::use_awaitable);
  }
};

}  // namespace platform
