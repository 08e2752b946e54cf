/*
 * Confronts the HTTP and web socket clients with servers that break the protocol, send far too
 * much or only trickle, and checks that the client gives up or stays responsive. RawServer writes
 * prepared bytes straight to the connection, so they can be malformed in ways a proper server
 * would not produce. The client side runs on the fixture's loop, whose limits on waiting turn a
 * hang into a failed test.
 */
#include <chrono>
#include <string>
#include <thread>
#include <utility>

#include "platform/net/http.h"
#include "platform/net/socket.h"
#include "runtime/loop_test.h"
#include "support/servers/test_http_server.h"
#include "support/servers/test_listener.h"

namespace platform {
namespace {

// A server that sends `head`, and then `rest` this many times. If `head` is empty, it accepts a websocket first.
struct RawServer {
  RawServer(std::string head, std::string rest = "", int times = 0)
      : head(std::move(head)), rest(std::move(rest)), times(times) {
    listener.Start(*this);
  }

  asio::awaitable<void> Serve(PlainStream stream) {
    if (head.empty()) {
      // This only borrows the stream: once the handshake is done, the loop below writes to the
      // same connection directly, past the library's framing.
      websocket::stream<PlainStream&> opening(stream);
      websocket::permessage_deflate compression;
      compression.server_enable = true;
      opening.set_option(compression);
      co_await opening.async_accept(asio::use_awaitable);
    } else {
      std::string request(4000, '\0');
      co_await stream.async_read_some(asio::buffer(request), asio::use_awaitable);
      co_await asio::async_write(stream, asio::buffer(head), asio::use_awaitable);
    }
    for (int sent = 0; sent < times; ++sent)
      co_await asio::async_write(stream, asio::buffer(rest), asio::use_awaitable);
  }
  asio::awaitable<void> Serve(TlsStream) { co_return; }

  const std::string head, rest;
  const int times;
  // Declared last and so destroyed first, while the strings that Serve reads still exist.
  TestListener listener{std::nullopt};
};

class HostileServer : public runtime::LoopTest {
 protected:
  HttpResponse fetchFrom(const RawServer& server) {
    const HttpTransfer transfer({.address = "http://" + server.listener.Authority()});
    EXPECT_TRUE(loop.RunUntil([&] { return transfer.Done(); }, 60));
    return transfer.Response();
  }
};

TEST_F(HostileServer, AnAnswerThatBreaksTheRulesOrHasNoEndFailsAndTheNextOneComes) {
  loop.SetFrameRate(1000);
  // No length is announced, so a body lasts until the server hangs up. That is how "well" arrives
  // whole below.
  const std::string ok = "HTTP/1.1 200 OK\r\nConnection: close\r\n";
  // The second server sends 100 header lines of 50,000 letters, about 5 MB, and not the empty line
  // that would end them. The third sends a body of 17 MiB.
  const struct {
    const char* name;
    RawServer server;
  } cases[] = {{"a line break in a header", {ok + "Note: a\rb\r\n\r\n"}},
               {"endless headers", {ok, "Note: " + std::string(50'000, 'x') + "\r\n", 100}},
               {"an endless body", {ok + "\r\n", std::string(1 << 20, 'x'), 17}}};
  for (const auto& each : cases) {
    EXPECT_NE(fetchFrom(each.server).error, "") << each.name;
    EXPECT_EQ(fetchFrom({ok + "\r\nwell"}).body, "well") << each.name;
  }
}

TEST_F(HostileServer, AnAnswerThatOnlyTricklesTimesOut) {
  TestHttpServer server;
  // 1000 pieces with pauses of 0.01 take some 10 seconds. No single pause comes near the time-out
  // of 0.3, but the whole does.
  server.Answer("/", {.body = std::string(1000, 'x'), .pause = 0.01, .pieceSize = 1});
  EXPECT_EQ(FetchBlocking({.address = server.Address(), .timeout = 0.3}).error, "The request timed out");
}

TEST_F(HostileServer, AFloodOfFramesLeavesTheLoopItsTurn) {
  constexpr int all = 20'000;
  std::string frames;
  for (int frame = 0; frame < all; ++frame) frames += "\x81\x01x";
  const RawServer server("", frames, 1);
  WebSocket socket("ws://" + server.listener.Authority());
  int received = 0;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string&) {
    // Gives the server time to send more than the client has read.
    if (++received == 1) std::this_thread::sleep_for(std::chrono::milliseconds(50));
  });
  socket.Connect();
  ASSERT_TRUE(loop.RunUntil([&] { return received > 0; }, 20));
  // The condition has to be looked at again before half of the waiting messages are delivered, or
  // one busy connection could hold up a frame.
  EXPECT_LT(received, all / 2);
  EXPECT_TRUE(loop.RunUntil([&] { return received == all; }, 60));
}

TEST_F(HostileServer, AFrameOfMoreThanFourMegabytesBreaksTheConnection) {
  // The second frame claims to contain 32 terabytes, compressed.
  for (const std::string& head :
       {std::string("\x81\x7f\0\0\0\0\0\x50\0\0", 10), std::string("\xc1\x7f\0\0\x20\0\0\0\0\0\0\xff\xff\0\0", 15)}) {
    // The first header announces 0x500000 bytes, exactly the 5 << 20 that follow, so that frame is
    // complete and fails by its size alone.
    const RawServer server("", head + std::string(5 << 20, 'x'), 1);
    WebSocket socket("ws://" + server.listener.Authority());
    const Subscription listening = socket.OnMessage.Listen([](const std::string&) { ADD_FAILURE() << "It was taken"; });
    socket.Connect();
    EXPECT_TRUE(loop.RunUntil([&] { return socket.State() == SocketState::Closed; }, 20));
  }
}

}  // namespace
}  // namespace platform
