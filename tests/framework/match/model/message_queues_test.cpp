/*
 * Sends messages for several matches through the session listener and checks that the queue keeps
 * them apart and limits how many it holds.
 */
#include "framework/match/model/message_queues.h"

#include "client/match/pump/match_messages.h"
#include "client/online/session/session_provider.h"
#include "client/ui/client_ui_test.h"

namespace framework::match {
namespace {

class MessagesOfSeveralMatches : public client::ui::ClientUiTest {
 protected:
  MessagesOfSeveralMatches() { listener.Object().Add<GameMessageListener>(); }

  void Tell(GameID game) {
    const auto message = std::make_shared<GameEnded>();
    message->gameID = game;
    listener.DispatchOfflineMessage(message);
  }

  GameMessageQueue& queue = AddService<GameMessageQueue>();
  SessionProvider& listener = AddService<SessionProvider>();
};

TEST_F(MessagesOfSeveralMatches, WaitApartAndWithinBounds) {
  const GameID here = GameID::New(), there = GameID::New();
  // Gives the listener a frame to start before anything is sent.
  RunFrames(1);
  Tell(here);
  Tell(there);
  Tell(there);
  EXPECT_EQ(queue.GetCount(there), 2u);
  // Counts matches and not messages: two are waiting for the same one.
  EXPECT_EQ(queue.OtherGames(here), 1u);
  EXPECT_EQ(queue.Dequeue(there)->Game(), there);
  queue.Dequeue(there);
  EXPECT_EQ(queue.OtherGames(here), 0u);
  // Odd rounds send 500 messages to one match, even rounds one each to 500 new matches; both
  // numbers must stay within 100.
  for (int i = 0; i < 1000; ++i) Tell(i % 2 ? here : GameID::New());
  EXPECT_LE(queue.GetCount(here), 100u);
  EXPECT_LE(queue.OtherGames(here), 100u);
}

}  // namespace
}  // namespace framework::match
