#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/ssl/context.hpp>
#include <optional>
#include <string>
#include <thread>
#include <utility>

#include "platform/net/channel.h"
#include "support/servers/test_authority.h"

namespace platform {

// The part that all test servers share: a port that only this machine reaches, and a thread that serves each connection
// with a coroutine. Included by their sources only.
class TestListener {
 public:
  explicit TestListener(const std::optional<TestIdentity>& identity, asio::ip::port_type port = 0)
      : encrypted(identity.has_value()), acceptor(context, {asio::ip::address_v4::loopback(), port}) {
    if (!identity) return;
    tls.use_certificate(asio::buffer(identity->certificate), asio::ssl::context::pem);
    tls.use_private_key(asio::buffer(identity->key), asio::ssl::context::pem);
  }
  ~TestListener() { context.stop(); }

  // `server.Serve(stream)` is the coroutine that serves a connection.
  template <class Server>
  void Start(Server& server) {
    StartWithoutThread(server);
    thread = std::jthread([this] { context.run(); });
  }
  // For a server that polls the context itself.
  template <class Server>
  void StartWithoutThread(Server& server) {
    asio::co_spawn(context, accept(&server), asio::detached);
  }

  int Port() const { return acceptor.local_endpoint().port(); }
  // The host is "localhost" and no IP address, because certificates are issued for that name.
  std::string Authority() const { return "localhost:" + std::to_string(Port()); }

  asio::io_context context{1};
  const bool encrypted;
  asio::ssl::context tls{asio::ssl::context::tls_server};

 private:
  template <class Server>
  asio::awaitable<void> accept(Server* server) {
    const auto ignore = [](const std::exception_ptr&) {};  // many tests break the connection on purpose
    while (true) {
      PlainStream stream = co_await acceptor.async_accept(asio::use_awaitable);
      stream.set_option(asio::ip::tcp::no_delay(true));
      if (encrypted)
        asio::co_spawn(context, encrypt(server, TlsStream(std::move(stream), tls)), ignore);
      else
        asio::co_spawn(context, server->Serve(std::move(stream)), ignore);
    }
  }

  template <class Server>
  static asio::awaitable<void> encrypt(Server* server, TlsStream stream) {
    co_await stream.async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
    co_await server->Serve(std::move(stream));
  }

  asio::ip::tcp::acceptor acceptor;
  std::jthread thread;
};

}  // namespace platform
