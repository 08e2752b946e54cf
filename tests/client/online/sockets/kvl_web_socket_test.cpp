/*
 * Tests how a socket holds frames back in both directions, and what it still reports once it is
 * reconnected, disposed of or destroyed. The list of notes takes close codes and, where a test
 * listens with noteFrame, incoming frames as well, so a single comparison checks both content and
 * order. The tests count on events arriving while RunUntil or RunFor runs, which lets them fix
 * what happens before a frame is delivered.
 */
#include "client/online/sockets/kvl_web_socket.h"

#include "client/online/platform_client_test.h"
#include "client/online/social/lobby_chat.h"
#include "support/servers/test_websocket_server.h"

namespace client::online {
namespace {

class KVLWebSocketTest : public PlatformClientTest {
 protected:
  void Open() {
    socket->Connect();
    // Waits for both ends, so that a test can rely on the server's targets right after.
    ASSERT_TRUE(RunUntil([&] { return socket->IsConnected() && !peer.Targets().empty(); }));
  }
  bool Heard(std::size_t count) {
    return RunUntil([&] { return notes.size() >= count; });
  }
  bool Received(std::size_t count) {
    return RunUntil([&] { return peer.Received().size() >= count; });
  }

  TestWebSocketServer peer;
  std::unique_ptr<KVLWebSocket> socket = std::make_unique<KVLWebSocket>(peer.Address());
  // Declared after the socket, so the subscription goes before the socket it listens to.
  Subscription closes = socket->OnClose.Listen([this](int code) { notes.push_back(std::to_string(code)); });
  std::function<void(std::string)> noteFrame = [this](std::string frame) { notes.push_back(std::move(frame)); };
};

TEST_F(KVLWebSocketTest, FramesWaitForAListenerWhoGetsThemBeforeTheLiveOnes) {
  Open();
  peer.Send("1");
  peer.Send("2");
  ASSERT_TRUE(RunUntil([&] { return socket->messageQueue.size() == 2; }));
  peer.Send("3");
  // The queued 1 and 2 are handed over inside this call; 3 was sent without waiting and comes
  // through the loop afterwards.
  const Subscription listening = socket->ListenToMessages(noteFrame);
  EXPECT_THAT(notes, ElementsAre("1", "2"));
  EXPECT_TRUE(Heard(3));
  EXPECT_THAT(notes, ElementsAre("1", "2", "3"));
}

TEST_F(KVLWebSocketTest, WhatIsWrittenOutlastsAFailedAttemptAndGoesOutOnceAndInOrder) {
  peer.SetManner(TestWebSocketServer::Manner::Refusing);
  socket->Write("a");
  socket->Connect();
  ASSERT_TRUE(Heard(1));
  // 1006 is the WebSocket code for a connection that ended without a close frame. The "a" written
  // earlier survives it and goes out with the next attempt.
  EXPECT_THAT(notes, ElementsAre("1006"));

  peer.SetManner(TestWebSocketServer::Manner::Polite);
  socket->Write(GetLobbyChat());
  // Written while the opening is being announced, "b" must still queue behind the two frames
  // written before it.
  const Subscription opening = socket->OnOpen.Listen([&] { socket->Write("b"); });
  socket->Connect();
  ASSERT_TRUE(Received(3));
  EXPECT_THAT(peer.Received(), ElementsAre("a", R"({"name":"GetLobbyChat","value":{}})", "b"));
}

TEST_F(KVLWebSocketTest, AfterAReconnectNothingIsHeardOfTheOldConnection) {
  Open();
  socket->Reconnect();
  socket->Write("again");
  ASSERT_TRUE(Received(1));
  ASSERT_TRUE(RunUntil([&] { return !peer.CloseCodes().empty(); }));
  // The server has seen the first connection close by now; the extra 0.05 s gives a late close
  // event time to show up in the notes.
  RunFor(0.05);
  EXPECT_THAT(peer.Targets(), testing::SizeIs(2));
  EXPECT_THAT(notes, IsEmpty());
}

TEST_F(KVLWebSocketTest, OnceDisposedItOnlyTellsOfItsClose) {
  Open();
  const Subscription listening = socket->ListenToMessages(noteFrame);
  peer.Send("late");
  // "late" is on its way, but the loop has not run since, so the listener must not get it. 1000,
  // the code of a normal close, is the one note.
  socket->Dispose();
  EXPECT_THROW(socket->Write("a"), std::logic_error);
  EXPECT_THROW(socket->Connect(), std::logic_error);
  EXPECT_THROW(socket->Reconnect(), std::logic_error);
  EXPECT_TRUE(Heard(1));
  EXPECT_THAT(notes, ElementsAre("1000"));
}

TEST_F(KVLWebSocketTest, AListenerMayDestroyItDuringTheHandOver) {
  socket->messageQueue = {"1", "2"};
  const Subscription listening = socket->ListenToMessages([&](std::string frame) {
    noteFrame(std::move(frame));
    // Destroys the socket in the middle of its own hand-over, which must then stop without
    // touching the queue again, so 2 is not noted.
    socket = nullptr;
  });
  EXPECT_THAT(notes, ElementsAre("1"));
}

TEST_F(KVLWebSocketTest, ALineOfLobbyChatTravelsUnderItsNames) {
  // The same text is parsed and later expected back, so the field names and their order must
  // survive the round trip.
  const std::string line = R"({"timestamp":5,"accountID":")" + bobID +
                           R"(","screenName":"Bob+1234","metadata":{"k":"v"},"message":"hi","game":"kavon"})";
  const auto history = JSON::Parse<Value>(R"({"name":"LobbyChatMessages","value":{"messages":[)" + line + "]}}")
                           .AsObject<LobbyChatMessages>();
  ASSERT_TRUE(history);
  const auto post = std::make_shared<AddLobbyChat>();
  post->Message = history->Messages.at(0);
  socket->Write(post);
  Open();
  ASSERT_TRUE(Received(1));
  EXPECT_THAT(peer.Received(), ElementsAre(R"({"name":"AddLobbyChat","value":{"message":)" + line + "}}"));
}

}  // namespace
}  // namespace client::online
