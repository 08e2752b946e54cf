/*
 * Checks that a TLS socket carries bytes both ways, can show a client certificate, and compares
 * the server's certificate with a name given apart from the host. The server greets each client
 * according to whether it showed a certificate, then echoes until "bye" and shuts down. The client
 * sends "bye" as soon as it is open, so one exchange covers greeting, echo and close.
 */
#include "platform/net/socket.h"
#include "runtime/loop_test.h"
#include "support/servers/test_listener.h"

namespace platform {
namespace {

// Answers with what it gets, and hangs up after "bye".
struct EchoServer {
  explicit EchoServer(const TestIdentity& identity) : listener(identity) {
    // Asks for a client certificate, and accepts any or none.
    listener.tls.set_verify_mode(asio::ssl::verify_peer);
    listener.tls.set_verify_callback([](bool, asio::ssl::verify_context&) { return true; });
    listener.Start(*this);
  }

  asio::awaitable<void> Serve(TlsStream stream) {
    // The pointer is null when the client sent no certificate, which the settings above allow.
    std::string greeting = SSL_get0_peer_certificate(stream.native_handle()) ? "known " : "stranger ";
    co_await asio::async_write(stream, asio::buffer(greeting), asio::use_awaitable);
    std::string text(100, '\0');
    while (true) {
      const std::size_t size = co_await stream.async_read_some(asio::buffer(text), asio::use_awaitable);
      co_await asio::async_write(stream, asio::buffer(text, size), asio::use_awaitable);
      if (text.starts_with("bye")) break;
    }
    // Ends the TLS session properly instead of just dropping the connection; the client reports
    // this as code 1000.
    co_await stream.async_shutdown(asio::use_awaitable);
  }
  asio::awaitable<void> Serve(PlainStream) { co_return; }

  TestListener listener;
};

class TlsSocketTest : public runtime::LoopTest {};

TEST_F(TlsSocketTest, BytesGoBothWaysBetweenPartiesThatKnowEachOther) {
  const TestAuthority authority;
  const EchoServer server(authority.Issue("game"));
  // "localhost:" has 10 characters, so what remains is the port.
  const int port = std::stoi(server.listener.Authority().substr(10));
  const Subscription trust = TrustAuthority(authority.Certificate());
  const TestIdentity client = authority.Issue("client");

  for (const bool known : {false, true}) {
    TlsSettings tls;
    if (known) tls = {.clientCertificate = client.certificate, .clientKey = client.key};
    // The certificate is for another name than the host's.
    TlsSocket socket("localhost", port, "game", tls);
    std::string received;
    int code = 0;
    const Subscription opening = socket.OnOpen.Listen([&] { socket.Send("bye"); });
    // The greeting and the echo may come in one piece or in several, so they are joined and
    // compared as a whole.
    const Subscription reading = socket.OnMessage.Listen([&](const std::string& bytes) { received += bytes; });
    const Subscription closing = socket.OnClose.Listen([&](int with) { code = with; });
    socket.Connect();
    ASSERT_TRUE(loop.RunUntil([&] { return code != 0; }, 20));
    EXPECT_EQ(received, known ? "known bye" : "stranger bye");
    EXPECT_EQ(code, 1000);
  }

  // This is the host's real name, but the certificate was issued for "game", so the socket never
  // opens.
  TlsSocket wrongName("localhost", port, "localhost");
  wrongName.Connect();
  ASSERT_TRUE(loop.RunUntil([&] { return wrongName.State() != SocketState::Connecting; }, 20));
  EXPECT_EQ(wrongName.State(), SocketState::Closed);
}

}  // namespace
}  // namespace platform
