/*
 * Tests the connection of a live match against a WebSocket server while game time moves in
 * explicit steps. A test sends raw frames, usually an eight-digit prefix followed by JSON, and
 * checks what the client sent back (Sent), what it handed on (Arrived or TakeMessage) and what it
 * wants done after a failure (Behaviour). RunUntil lets traffic through without moving game time,
 * Pass moves the time without running the main loop, and both update the connection with the same
 * network flag. The last two tests cover the address of a session and the reading of a link.
 */
#include "client/online/sockets/live_connection.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

#include "client/core/quiet_test.h"
#include "client/online/sockets/joining.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "foundation/json/json.h"
#include "foundation/messages/chat.h"
#include "foundation/messages/live_match.h"
#include "foundation/register.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"
#include "runtime/clock.h"
#include "support/servers/test_websocket_server.h"

namespace client::online {
namespace {

using Manner = TestWebSocketServer::Manner;
using enum ReconnectBehaviour;
using testing::AllOf;
using testing::StartsWith;

constexpr char sessionID[] = "fleet/0b5c3f0e-8a51-4c55-9d0a-3f1e2d4c5b6a";

// A message of the service that the test can tell from the others.
std::string numbered(int number) {
  // The number fills both the prefix and the screen name: 2 gives
  // 00000002{"name":"GameSessionJoined","value":{"playerScreenName":"2"}}. Arrived can therefore
  // spell out the order of delivery.
  return fmt::format(R"({:08}{{"name":"GameSessionJoined","value":{{"playerScreenName":"{}"}}}})", number, number);
}
std::string ack(int number) { return fmt::format(R"({{"name":"AckMsg","value":{{"counter":"{:08}"}}}})", number); }
// The caller chooses the prefix, because errors come both under a message number and under
// 92000000.
std::string error(const char* prefix, const char* name, const char* text) {
  return fmt::format(R"({}{{"name":"{}","value":{{"error":"{}"}}}})", prefix, name, text);
}
const std::string ping = R"({"name":"PingMsg","value":{}})";

// The clock moves only when a test moves it, however long the server's thread takes.
class LiveConnectionTest : public QuietTest {
 protected:
  LiveConnectionTest() {
    RegisterFoundation();
    Start();
    device.emplace(DeviceSettings{.home = folder});
    Join();
  }
  // The connection owns the socket, so both end here, while the server and the device still exist.
  ~LiveConnectionTest() override { connection.reset(); }

  // Replaces the current connection with a fresh one, also in the middle of a test. The raw
  // pointer is taken before ownership moves to the connection. The targets of earlier joins stay
  // in the server's list, so the wait is for the list to grow, not for it to be filled.
  void Join() {
    auto joined = std::make_unique<KVLWebSocket>(server.Address());
    socket = joined.get();
    connection.reset();
    const std::size_t before = server.Targets().size();
    socket->Connect();
    EXPECT_TRUE(RunUntil([&] { return socket->IsConnected() && server.Targets().size() > before; }));
    connection.emplace(std::move(joined), KVLPlayerSession{"seat-1", {.gameSessionID = sessionID}});
  }
  // The limit of one minute is real time, so a condition that never holds fails the test instead
  // of hanging it. A condition that came true is evaluated once more for the result, so it must
  // still hold when repeated.
  bool RunUntil(const std::function<bool()>& condition) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!condition() && std::chrono::steady_clock::now() < limit) {
      app->MainLoop().RunFrame();
      if (connection) connection->Update(network);
      std::this_thread::yield();
    }
    return condition();
  }
  // Makes one update after the whole step, however long it is. Pass(0) gives the connection
  // another update at the same moment.
  void Pass(double seconds) {
    Clock::Main().Advance(seconds);
    connection->Update(network);
  }
  // Waits until the client has sent `count` more frames, and returns all that have come since the last call.
  std::vector<std::string> Sent(std::size_t count) {
    EXPECT_TRUE(RunUntil([&] { return server.Received().size() >= seen + count; }));
    const std::vector<std::string> all = server.Received();
    // The exchange yields the old position as the start and stores the new one: with 2 seen and 5
    // received, the last 3 are returned. There may be more than `count`, so an exact comparison
    // also catches surplus frames that are already there.
    return {all.begin() + std::exchange(seen, all.size()), all.end()};
  }
  std::string Arrived() {
    std::string names;
    // Empties the queue of messages that are ready. A message of another type makes the cast
    // throw, which fails the test.
    while (const ObjectPtr message = connection->TakeMessage())
      names += dynamic_cast<GameSessionJoined&>(*message).playerScreenName;
    return names;
  }
  // A pong serves as the player's answer because it is among the messages that take a number.
  void Answer() { connection->Write(Value(ObjectPtr(std::make_shared<PongMsg>()))); }

  std::optional<Device> device;
  TestWebSocketServer server;
  // Owned by the connection and valid as long as that is; Join replaces it.
  KVLWebSocket* socket = nullptr;
  std::optional<LiveConnection> connection;
  bool network = true;
  std::size_t seen = 0;
};

TEST_F(LiveConnectionTest, FramesAreAcknowledgedAsTheyComeAndHandedOnInOrderAndOnce) {
  for (const int number : {0, 2, 2, 1, 1}) server.Send(numbered(number));
  // Repeated frames are acknowledged again but not handed on again. Message 2 waits until 1 has
  // come, so the order 0, 2, 2, 1, 1 is read as 012.
  EXPECT_THAT(Sent(5), ElementsAre(ack(0), ack(2), ack(2), ack(1), ack(1)));
  EXPECT_EQ(Arrived(), "012");
}

TEST_F(LiveConnectionTest, OnlyWhatMustNotBeLostTakesANumber) {
  Pass(2.001);
  connection->Write(Value(ObjectPtr(std::make_shared<GetGameChat>())));
  Answer();
  Answer();
  // The ping and the chat request go out bare, while the two answers are counted from 1.
  EXPECT_THAT(Sent(4), ElementsAre(ping, StartsWith(R"({"name":"GetGameChat")"), StartsWith("00000001{"),
                                   StartsWith("00000002{")));
}

TEST_F(LiveConnectionTest, ANewConnectionJoinsFirstAndThenSendsWhatWasNotAcknowledged) {
  for (int counter = 1; counter <= 12; ++counter) Answer();
  // Leaves 3 and 12 unacknowledged; 77 was never sent and must do no harm.
  for (const int counter : {1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 77}) server.Send("91000000" + ack(counter));
  server.Send(numbered(1));
  // These are the 12 answers and the acknowledgement of message 1. That message was sent last, so
  // its acknowledgement shows that the client has already read the eleven frames before it.
  Sent(13);

  server.HangUp();
  ASSERT_TRUE(RunUntil([&] { return connection->Reconnecting(); }));
  // Written before the next answer but expected after it: the numbered messages 3, 12 and 13
  // follow the rejoin first, then the chat without a number.
  connection->Write(Value(ObjectPtr(std::make_shared<AddGameChat>())));
  Answer();
  EXPECT_THAT(Sent(5), ElementsAre(AllOf(StartsWith(R"({"name":"ReJoinGameSession")"), HasSubstr(sessionID),
                                         HasSubstr("seat-1"), HasSubstr(R"("fastReconnect":true)")),
                                   StartsWith("00000003{"), StartsWith("00000012{"), StartsWith("00000013{"),
                                   HasSubstr("AddGameChat")));

  // Message 1 came early and was acknowledged, so the service sends only message 0.
  server.Send(numbered(0));
  Sent(1);
  EXPECT_EQ(Arrived(), "01");
}

TEST_F(LiveConnectionTest, APongThatStaysAwayForEighteenSecondsCostsTheConnection) {
  Pass(2.001);
  Pass(3);
  server.Send("90000000");
  EXPECT_THAT(Sent(2), ElementsAre(ping, ping));
  // The pong is read at 5.001 s, 3 s after the first ping at 2.001 s, so it is not measured from
  // the second ping.
  EXPECT_NEAR(connection->LatencyAverage(), 3000, 5);

  Pass(17.99);
  Pass(0);
  EXPECT_FALSE(connection->Reconnecting());
  // 17.99 + 0.011 makes 18.001 s since the pong, just past the limit.
  Pass(0.011);
  Pass(0);
  EXPECT_TRUE(connection->Reconnecting());
  EXPECT_THAT(Sent(1), ElementsAre(HasSubstr("ReJoinGameSession")));
}

TEST_F(LiveConnectionTest, TheNetworkMayBeGoneForLessThanFiveSeconds) {
  network = false;
  server.HangUp();
  ASSERT_TRUE(RunUntil([&] { return !connection->Joined(); }));
  Pass(4.9);
  network = true;
  ASSERT_TRUE(RunUntil([&] { return connection->Joined(); }));

  network = false;
  // An update with the clock unmoved shows the connection that the network is gone, so the five
  // seconds run from here. The 4.9 s of the first outage must not count: 4.9 stays below the
  // limit, and 0.101 more makes 5.001.
  Pass(0);
  Pass(4.9);
  EXPECT_EQ(connection->Behaviour(), None);
  Pass(0.101);
  EXPECT_EQ(connection->Behaviour(), ReturnToMainMenu);
}

TEST_F(LiveConnectionTest, ThreeConnectionsInARowMayBringNothing) {
  const auto breakAndRejoin = [&] {
    server.HangUp();
    // Waiting for the rejoin makes sure that a new connection really stood before the next one is
    // broken.
    EXPECT_THAT(Sent(1), ElementsAre(HasSubstr("ReJoinGameSession")));
  };
  breakAndRejoin();
  // A message that arrives starts the count again. The rejoin before it no longer matters, so
  // three more are allowed and the hang-up after them ends the match.
  server.Send(numbered(0));
  Sent(1);
  for (int attempt = 0; attempt < 3; ++attempt) breakAndRejoin();
  server.HangUp();
  EXPECT_TRUE(RunUntil([&] { return connection->Behaviour() == ReloadPlaymat; }));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("We've reconnected 3 times")));
}

TEST_F(LiveConnectionTest, AServiceThatRefusesIsTriedThreeTimes) {
  server.SetManner(Manner::Refusing);
  server.HangUp();
  // Stops one short of MaxReconnects; the last refusal is awaited after the loop, where it changes
  // the behaviour.
  for (int refusals = 1; refusals < LiveConnection::MaxReconnects; ++refusals) {
    ASSERT_TRUE(RunUntil([&] { return connection->Reconnecting() && socket->ReadyState() == SocketState::Closed; }));
    EXPECT_EQ(connection->Behaviour(), None);
    network = false;
    // ReconnectPause is in milliseconds and the clock in seconds; the extra 0.001 carries the time
    // past the pause.
    Pass(LiveConnection::ReconnectPause / 1000.0 + 0.001);
    EXPECT_EQ(socket->ReadyState(), SocketState::Closed) << "Without a network no attempt is spent";
    network = true;
    Pass(0);
  }
  EXPECT_TRUE(RunUntil([&] { return connection->Behaviour() == ReloadPlaymat; }));
}

TEST_F(LiveConnectionTest, AServiceThatIsSilentIsWaitedForFifteenSeconds) {
  server.SetManner(Manner::Silent);
  server.HangUp();
  ASSERT_TRUE(RunUntil([&] { return connection->Reconnecting(); }));
  Pass(14.99);
  EXPECT_EQ(connection->Behaviour(), None);
  Pass(0.011);
  // Silence leads to the main menu, whereas refusals lead to a reload.
  EXPECT_EQ(connection->Behaviour(), ReturnToMainMenu);
}

TEST_F(LiveConnectionTest, WhatEndsTheMatch) {
  // Under 92000000 the text decides: the closed window means a reload, another text the main menu
  // with a fixed message. A JoinGameError shows its own text. The last two frames can't be read
  // and carry numbers not yet received, 0 and 4, so a message would be missing for good.
  const struct {
    std::string frame;
    ReconnectBehaviour behaviour;
    std::string error;
  } cases[] = {
      {error("92000000", "GameError", "Fast Reconnect Window Closed"), ReloadPlaymat, ""},
      {error("92000000", "GameError", "Anything"), ReturnToMainMenu, "Duplicate connection"},
      {error("00000000", "JoinGameError", "Timed out"), ReturnToMainMenu, "Timed out"},
      {"00000000{\"name\":\"GameSess", ReloadPlaymat, ""},
      {"00000004[1]", ReloadPlaymat, ""},
  };
  for (const auto& each : cases) {
    // The wait below is for a behaviour other than None, so a case can't start on the connection
    // that the one before has ended.
    Join();
    server.Send(each.frame);
    EXPECT_TRUE(RunUntil([&] { return connection->Behaviour() != None; })) << each.frame;
    EXPECT_EQ(connection->Behaviour(), each.behaviour) << each.frame;
    EXPECT_EQ(connection->GameErrorMessage(), each.error);
  }
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("can't be read")));
}

TEST_F(LiveConnectionTest, NonsenseThatLeavesNoGapIsPassedOver) {
  // With 0 received, the later 00000000{broken is a mere repeat: it is acknowledged a second time
  // and leaves no gap.
  server.Send(numbered(0));
  for (const char* frame :
       {"", "0000", "0000\\", "+0000001{}", "00000000{broken", "91000000{broken", "92000000", "90000000"})
    server.Send(frame);
  // The screen name is the name of an error message, so an error must be told by the frame's own
  // name and not by a search through its text.
  server.Send(R"(00000001{"name":"GameSessionJoined","value":{"playerScreenName":"JoinGameError"}})");
  EXPECT_THAT(Sent(3), ElementsAre(ack(0), ack(0), ack(1)));
  EXPECT_EQ(Arrived(), "0JoinGameError");
  EXPECT_EQ(connection->Behaviour(), None);
  EXPECT_EQ(TakeComplaints().size(), 4u);
}

TEST_F(LiveConnectionTest, AMessageOfALaterVersionIsPassedOver) {
  server.Send(numbered(0));
  server.Send(R"(00000001{"name":"NeverHeardOf","value":{"gameID":"x"}})");
  server.Send(numbered(2));
  EXPECT_THAT(Sent(3), ElementsAre(ack(0), ack(1), ack(2)));
  // The unknown message is acknowledged and uses up number 1, so 2 is not held back behind it.
  EXPECT_EQ(Arrived(), "02");
  EXPECT_EQ(connection->Behaviour(), None);
}

TEST_F(LiveConnectionTest, AGapThatNeverClosesCostsAReload) {
  const auto deliver = [this](int number) {
    // Counts the acknowledgements instead of looking for one, because 9 is delivered many times.
    // Waiting for a new one makes sure the frame is read before the clock moves on.
    const auto acks = [&] { return std::ranges::count(server.Received(), ack(number)); };
    const auto before = acks();
    server.Send(numbered(number));
    RunUntil([&] { return acks() > before; });
  };
  const auto passWithPongs = [&](int seconds) {
    // Steps of 5 s with a pong after each stay clear of the 18 s limit, so the gap alone can end
    // the match. The repeated 9 closes no gap and must not extend the time.
    for (; seconds > 0; seconds -= 5) {
      Pass(5);
      server.Send("90000000");
      deliver(9);
    }
  };
  deliver(9);
  passWithPongs(35);
  // When a missing message arrives, the time limit for the next one begins again.
  deliver(0);
  passWithPongs(35);
  EXPECT_EQ(connection->Behaviour(), None);
  // 35 s passed before message 0 and 35 s after it without a reload. These 15 make 50 s since it
  // came, which is too long for the missing message 1.
  passWithPongs(15);
  EXPECT_EQ(connection->Behaviour(), ReloadPlaymat);
  TakeComplaints();
}

TEST_F(LiveConnectionTest, AServiceThatSendsWithoutEndCostsAReload) {
  using Frame = std::string (*)(int number);
  // New messages, repeats of one message and bare pongs must all count towards the limit.
  const Frame frames[] = {numbered, [](int) { return numbered(0); }, [](int) { return std::string("90000000"); }};
  for (const Frame frame : frames) {
    Join();
    // Sends 17 frames of a little over 1 MiB each. The spaces at the end are valid JSON
    // whitespace, so size alone is at fault.
    for (int number = 0; number <= 16; ++number) server.Send(frame(number) + std::string(1 << 20, ' '));
    EXPECT_TRUE(RunUntil([&] { return connection->Behaviour() == ReloadPlaymat; })) << frame(1);
  }
  // A long match sends as much, but the client counts again from 0 after each answer of the player.
  Join();
  std::string arrived;
  for (int number = 0; number < 20; ++number) {
    server.Send(numbered(number) + std::string(1 << 20, ' '));
    // Taking the messages is part of the condition; its repetition after success adds nothing,
    // since the queue is empty by then.
    ASSERT_TRUE(RunUntil([&] { return (arrived += Arrived()).ends_with(std::to_string(number)); }));
    // Splits the 20 MiB into 11 before the answer and 9 after it, both below the 17 that cost a
    // reload above.
    if (number == 10) Answer();
  }
  EXPECT_EQ(connection->Behaviour(), None);
}

TEST_F(LiveConnectionTest, AFrameOfTooManyPartsCostsAReloadAndOneOfManyCommasDoesNot) {
  const auto chat = [](int number, const std::string& messages) {
    return fmt::format(R"({:08}{{"name":"GameChatMessages","value":{{"messages":[{}]}}}})", number, messages);
  };
  // The text begins with an escaped quote, so a count that took it for the end of the string would
  // see the 200,000 commas as separators.
  server.Send(chat(0, R"({"message":"\")" + std::string(200'000, ',') + R"("})"));
  Sent(1);
  EXPECT_NE(connection->TakeMessage(), nullptr);

  std::string lines = "{}";
  // Gives 200,001 empty objects in a frame of about 600 KB, so the number of parts ends the match
  // and not the size.
  for (int count = 0; count < 200'000; ++count) lines += ",{}";
  server.Send(chat(1, lines));
  EXPECT_TRUE(RunUntil([&] { return connection->Behaviour() == ReloadPlaymat; }));
  // The oversized message itself is not handed on.
  EXPECT_EQ(connection->TakeMessage(), nullptr);
}

TEST_F(LiveConnectionTest, AfterTheEndALostConnectionIsNoMatter) {
  connection->gameOver = true;
  server.HangUp();
  ASSERT_TRUE(RunUntil([&] { return !connection->Joined(); }));
  network = false;
  Pass(1);
  // Far beyond the five seconds that an outage may last during a match.
  Pass(60);
  network = true;
  Pass(1);
  EXPECT_FALSE(connection->Reconnecting());
  EXPECT_EQ(connection->Behaviour(), None);
}

TEST_F(LiveConnectionTest, AProgramThatIsPutAsideHangsUpUntilItIsBack) {
  connection->Pause();
  ASSERT_TRUE(RunUntil([&] { return socket->ReadyState() == SocketState::Closed; }));
  // Neither the missing pongs nor the closed socket may start a reconnect during these 100 s; that
  // waits for Resume.
  Pass(100);
  EXPECT_FALSE(connection->Reconnecting());
  connection->Resume();
  EXPECT_THAT(Sent(1), ElementsAre(HasSubstr("ReJoinGameSession")));
}

TEST(Joining, OnlyASessionThatSaysSoExactlyIsSpokenToInTheClear) {
  // The spelling "False" already gets wss. The secure address takes the DNS name if there is one
  // and otherwise the IP address, while the plain one uses the IP address although a name is
  // given.
  const struct {
    std::string secure, dnsName, address;
  } cases[] = {{"false", "games.example", "ws://10.0.0.7:7777/Kavon"},
               {"False", "games.example", "wss://games.example:7777/Kavon"},
               {"true", "", "wss://10.0.0.7:7777/Kavon"}};
  for (const auto& each : cases) {
    EXPECT_EQ(SocketAddress({.gameProperties = {{"Secure", each.secure}},
                             .port = 7777,
                             .ipAddress = "10.0.0.7",
                             .dnsName = each.dnsName}),
              each.address);
  }
}

TEST(Joining, ALinkNeedsAGameAndASignedToken) {
  // A complete payload that must be accepted; the refused links further down each lack something
  // or are formed differently.
  URLPayload whole{std::make_shared<KVLGameSession>(), std::make_shared<PlatformToken>(), true};
  whole.gameSession->gameSessionID = sessionID;
  whole.platformToken->accountID = "7d0c3f0e-8a51-4c55-9d0a-3f1e2d4c5b6a";
  whole.platformToken->signature = "signed";
  const auto link = [](const URLPayload& payload) { return "vorn://play?p=" + ToBase64(JSON::ToJSON(payload)); };

  // Each of these lengths needs another Base64 padding.
  for (const char* name : {"a", "ab", "abc"}) {
    whole.gameSession->name = name;
    const auto read = ReadDeepLink(link(whole));
    ASSERT_TRUE(read);
    EXPECT_TRUE(read->rejoin && read->gameSession->name == name);
  }
  for (const std::string& address :
       {link({whole.gameSession, nullptr}), link({nullptr, whole.platformToken}),
        link({whole.gameSession, std::make_shared<PlatformToken>()}),
        link({std::make_shared<KVLGameSession>(), whole.platformToken}), "vorn://play?a=1&" + link(whole).substr(12),
        std::string("vorn://play?p"), std::string("vorn://a=b"), std::string()})
    EXPECT_FALSE(ReadDeepLink(address)) << address;
}

}  // namespace
}  // namespace client::online
