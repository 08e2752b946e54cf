/*
 * Checks web sockets against a local server: the order of messages, the events around opening and
 * closing, failed and abandoned attempts, listeners that misbehave, and encryption. Events reach
 * listeners from the loop and not from within Connect() or Close(), so the tests act, run frames
 * and then compare what was written down. A socket can connect again after it has closed, and
 * several tests rely on that. The last test needs no connection and checks how network failures
 * are logged.
 */
#include <stdexcept>
#include <thread>

#include "platform/net/socket.h"
#include "runtime/loop_test.h"
#include "support/servers/test_websocket_server.h"

namespace platform {
namespace {

using Texts = std::vector<std::string>;

class WebSocketTest : public runtime::LoopTest {
 protected:
  // Writes down all events but messages, in order.
  void Watch(Socket& socket) {
    // Assigning the list also drops the subscriptions of an earlier call, so only the latest
    // socket is watched.
    watching = {socket.OnOpen.Listen([this] { events.push_back("open"); }),
                socket.OnError.Listen([this](const std::string&) { events.push_back("error"); }),
                socket.OnClose.Listen([this](int code) { events.push_back("close " + std::to_string(code)); })};
  }
  void Connect(Socket& socket) {
    // The server's list grows over the whole test, so a new connection shows only as one entry
    // more than before.
    const std::size_t known = server.Targets().size();
    socket.Connect();
    // The server notices a moment later that the client is connected.
    ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Open && server.Targets().size() > known; }));
  }
  // Runs the loop in real time, also when only the server has something left to do.
  bool Until(const std::function<bool()>& condition) {
    // With the clock held and a listener that wants frames, the loop keeps running at the pace of
    // real time, which the server's thread needs. Both end with this call.
    const Subscription clockHold = loop.HoldClock();
    const Subscription frames = loop.OnInput.Listen([] {});
    return loop.RunUntil(condition, 20);
  }

  Texts events;
  std::vector<Subscription> watching;
  TestWebSocketServer server;
};

TEST_F(WebSocketTest, MessagesGoBothWaysInOrder) {
  server.Answer([](const std::string& message) { return Texts{message + "!", message + "?"}; });
  WebSocket socket(server.Address("/lobby?x=1"));
  // Send tells by its result that nothing was sent. The text isn't kept for later either, as the
  // server's list below shows.
  EXPECT_FALSE(socket.Send("too early"));
  Connect(socket);
  Texts received;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string& text) { received.push_back(text); });
  const std::string large(300'000, 'x');
  for (const std::string& text : {std::string("ä"), large, std::string("c")}) EXPECT_TRUE(socket.Send(text));
  // Three messages with two answers each.
  ASSERT_TRUE(Until([&] { return received.size() == 6; }));
  EXPECT_EQ(received, (Texts{"ä!", "ä?", large + "!", large + "?", "c!", "c?"}));
  EXPECT_EQ(server.Received(), (Texts{"ä", large, "c"}));
  EXPECT_EQ(server.Targets(), Texts{"/lobby?x=1"});
}

TEST_F(WebSocketTest, CompressedMessagesOfEveryLengthLeaveTheNextOneWhole) {
  server.Answer([](const std::string& message) { return Texts{message}; });
  WebSocket socket(server.Address());
  Connect(socket);
  Texts sent, received;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string& text) { received.push_back(text); });
  // 400 messages, each one byte longer than the last, so that sizes which just fill or just exceed
  // a buffer are among them. One left incomplete would spoil those after it.
  for (int length = 3000; length < 3400; ++length) sent.push_back(std::string(length, 'x'));
  for (const std::string& text : sent) EXPECT_TRUE(socket.Send(text));
  // Also stops when the connection breaks, so that a failure shows at once and not after the full
  // wait.
  ASSERT_TRUE(Until([&] { return received.size() == sent.size() || socket.State() == SocketState::Closed; }));
  // Compared with == so that a failure prints the number received and not 400 long texts.
  EXPECT_TRUE(received == sent) << received.size();
}

TEST_F(WebSocketTest, MessagesWaitUntilSomebodyListens) {
  WebSocket socket(server.Address());
  Connect(socket);
  server.Send("first");
  server.Send("second");
  // The socket is closed before anybody listens, and still it has to keep both messages.
  server.Close(4001);
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; }));
  Texts received;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string& text) { received.push_back(text); });
  EXPECT_TRUE(received.empty()) << "not within the call that begins to listen";
  Frames(2);
  EXPECT_EQ(received, (Texts{"first", "second"}));
}

TEST_F(WebSocketTest, EveryEndIsToldWithItsCode) {
  WebSocket socket(server.Address());
  Watch(socket);
  Connect(socket);
  server.Close(4001);
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; }));
  EXPECT_EQ(events, (Texts{"open", "close 4001"}));

  // The same socket again, closed from this side: what was sent before still arrives.
  events.clear();
  Connect(socket);
  socket.Send("farewell");
  // Closing is not immediate: "farewell" still goes out, but from here on Send refuses.
  socket.Close();
  EXPECT_EQ(socket.State(), SocketState::Closing);
  EXPECT_FALSE(socket.Send("too late"));
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; }));
  EXPECT_EQ(events, (Texts{"open", "close 1000"}));
  EXPECT_EQ(server.Received(), Texts{"farewell"});

  events.clear();
  Connect(socket);
  // The connection ends without a closing handshake. That counts as an error, told before the
  // close, and 1006 is the code for such an end.
  server.HangUp();
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; }));
  EXPECT_EQ(events, (Texts{"open", "error", "close 1006"}));
  EXPECT_TRUE(socket.Failure());
  EXPECT_EQ(server.Targets().size(), 3u);
  // Nothing holds the clock or wants frames any more.
  EXPECT_FALSE(loop.RunUntil([] { return false; }, 1e6));
}

TEST_F(WebSocketTest, AFailedAttemptIsClosedToo) {
  std::string gone;
  {
    // Lives only in this block, so that its address is one where nobody answers.
    const TestWebSocketServer closed;
    gone = closed.Address();
  }
  using Manner = TestWebSocketServer::Manner;
  const std::pair<std::string, Manner> attempts[] = {{gone, Manner::Polite},
                                                     {"http://localhost/", Manner::Polite},
                                                     {"", Manner::Polite},
                                                     {server.Address(), Manner::Refusing},
                                                     {server.Address(), Manner::HangingUp}};
  for (const auto& [address, manner] : attempts) {
    // Set before Connect(), because the manner decides how the server treats the attempt. It makes
    // no difference to the first three, which never reach this server.
    server.SetManner(manner);
    events.clear();
    WebSocket socket(address);
    Watch(socket);
    socket.Connect();
    EXPECT_EQ(socket.State(), SocketState::Connecting);
    EXPECT_TRUE(events.empty()) << "events come from the loop, not from within Connect()";
    ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; })) << address;
    EXPECT_EQ(events, (Texts{"error", "close 1006"})) << address;
  }
}

TEST_F(WebSocketTest, AnAttemptCanBeGivenUpAndGivesUpByItself) {
  server.SetManner(TestWebSocketServer::Manner::Silent);
  WebSocket socket(server.Address());
  Watch(socket);
  socket.Connect();
  Frames(3);
  socket.Close();
  // Close() only asks for the end. The event comes with the next frame, so a caller is not called
  // back in the middle of its own call.
  EXPECT_TRUE(events.empty());
  Frame();
  EXPECT_EQ(events, Texts{"close 1006"}) << "what was asked for is no error";

  events.clear();
  socket.Connect();
  Frames(3);
  // 29 seconds are within the limit for an attempt, and the two after them go beyond it.
  Frame(29);
  EXPECT_EQ(socket.State(), SocketState::Connecting);
  Frame(2);
  EXPECT_EQ(events, (Texts{"error", "close 1006"}));

  // However far the attempt has come when it is given up, it never opens.
  server.SetManner(TestWebSocketServer::Manner::Polite);
  // Each round lets the attempt go one frame further before giving it up, from not at all to five
  // frames. If it is open by then, no later stage is left to try.
  for (int frames = 0; frames < 6; ++frames) {
    events.clear();
    socket.Connect();
    Frames(frames);
    if (socket.State() == SocketState::Open) break;
    socket.Close();
    // Real time for the server to finish its side, so that a late success would have the chance to
    // show up as a wrong "open".
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    Frame();
    EXPECT_EQ(events, Texts{"close 1006"});
  }
}

TEST_F(WebSocketTest, AListenerMayDestroyItsSocket) {
  server.Answer([](const std::string& message) { return Texts{message, message}; });
  auto socket = std::make_unique<WebSocket>(server.Address());
  Connect(*socket);
  int calls = 0;
  // `listening` outlives the socket here, and it is only replaced further down. So a subscription
  // has to bear that its event is gone.
  Subscription listening = socket->OnMessage.Listen([&](const std::string&) {
    ++calls;
    socket.reset();
  });
  socket->Send("x");
  ASSERT_TRUE(Until([&] { return !socket; }));
  // The destroyed socket still closes the connection politely.
  ASSERT_TRUE(Until([&] { return !server.CloseCodes().empty(); }));
  EXPECT_EQ(server.CloseCodes(), std::vector<int>{1000});
  // The server answered twice, but the second message must not reach the listener of a destroyed
  // socket.
  EXPECT_EQ(calls, 1);

  server.SetManner(TestWebSocketServer::Manner::HangingUp);
  socket = std::make_unique<WebSocket>(server.Address());
  // The same again for an error, where the socket would have a close event still to tell.
  listening = socket->OnError.Listen([&](const std::string&) { socket.reset(); });
  socket->Connect();
  EXPECT_TRUE(Until([&] { return !socket; }));
}

TEST_F(WebSocketTest, AThrowingListenerStopsNothing) {
  server.Answer([](const std::string& message) { return Texts{message}; });
  WebSocket socket(server.Address());
  Connect(socket);
  Texts received;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string& text) {
    received.push_back(text);
    // The text is noted before the throw, so the count reaches 2 only if "good" is delivered after
    // the failure.
    if (text == "bad") throw std::runtime_error("can't read this");
  });
  socket.Send("bad");
  socket.Send("good");
  ASSERT_TRUE(Until([&] { return received.size() == 2; }));
  // The exception is not lost: it is expected in the log.
  log.Expect(runtime::LogKind::Exception, "can't read this");
}

TEST_F(WebSocketTest, EncryptedOnesNeedATrustedCertificate) {
  const TestAuthority authority;
  TestWebSocketServer secure(authority.Issue("localhost"));
  secure.Answer([](const std::string& message) { return Texts{message}; });
  WebSocket socket(secure.Address());
  Watch(socket);
  socket.Connect();
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Closed; }));
  EXPECT_EQ(events, (Texts{"error", "close 1006"}));

  const Subscription trust = TrustAuthority(authority.Certificate());
  // The same socket that was refused now gets through, so trust is looked up for each attempt and
  // not once per socket.
  socket.Connect();
  ASSERT_TRUE(Until([&] { return socket.State() == SocketState::Open; }));
  std::string answer;
  const Subscription listening = socket.OnMessage.Listen([&](const std::string& text) { answer = text; });
  socket.Send("secret");
  EXPECT_TRUE(Until([&] { return answer == "secret"; }));

  // Its authority is trusted by now, so only the name in the certificate is left to give it away.
  const TestWebSocketServer impostor(authority.Issue("elsewhere.test"));
  WebSocket wrong(impostor.Address());
  wrong.Connect();
  ASSERT_TRUE(Until([&] { return wrong.State() != SocketState::Connecting; }));
  EXPECT_EQ(wrong.State(), SocketState::Closed);
}

TEST(NetworkException, IsAnErrorOnlyWhenSomebodyCanMendIt) {
  // The flag turns a refused connection from an error into a warning, but a lack of buffer space
  // stays an error in spite of it. An interruption is a warning even without the flag, and a
  // cancelled operation or a reset connection is not logged at all.
  const struct {
    std::errc failure;
    bool networkFailureAsWarning;
    std::vector<runtime::LogKind> logged;
  } cases[] = {
      {std::errc::connection_refused, true, {runtime::LogKind::Warning}},
      {std::errc::connection_refused, false, {runtime::LogKind::Error}},
      {std::errc::no_buffer_space, true, {runtime::LogKind::Error}},
      {std::errc::interrupted, false, {runtime::LogKind::Warning}},
      {std::errc::operation_canceled, false, {}},
      {std::errc::connection_reset, false, {}},
  };
  for (const auto& [failure, networkFailureAsWarning, expected] : cases) {
    std::vector<runtime::LogKind> logged;
    // Subscribed anew in each round, so a case sees only its own entries.
    const Subscription log =
        runtime::ListenToLog([&](const runtime::LogEntry& entry) { logged.push_back(entry.Kind); });
    LogNetworkException(std::make_error_code(failure), "The line", networkFailureAsWarning);
    EXPECT_EQ(logged, expected) << static_cast<int>(failure);
  }
}

}  // namespace
}  // namespace platform
