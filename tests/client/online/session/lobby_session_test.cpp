/*
 * Checks the life of a lobby session over a real WebSocket to a server on this machine: it
 * connects, introduces the user, reconnects after an orderly close and ends with a reason. The
 * fixture turns the session's events into notes, which the tests compare in order. Connect()
 * brings a session to the point where the server has the introduction, and clears the note of
 * that. The server runs on its own thread, so tests wait with Await(), which runs frames until a
 * condition holds.
 */
#include "client/online/session/lobby_session.h"

#include <chrono>
#include <optional>
#include <thread>

#include "client/core/quiet_test.h"
#include "foundation/messages/lobby.h"
#include "foundation/register.h"
#include "platform/device/device.h"
#include "runtime/scene.h"
#include "support/servers/test_websocket_server.h"

namespace client::online {
namespace {

// Stands for the server's answer to the introduction, and in these tests for a sign of life.
constexpr char registered[] = R"({"name":"LobbyUserRegistered","value":{}})";

class LobbySessionTest : public QuietTest {
 protected:
  LobbySessionTest() {
    RegisterFoundation();
    Start().MainLoop().SetFrameRate(1000);
    device.emplace(DeviceSettings{.home = folder, .network = Reachability::LocalNetwork});
    session = &Scenes::Main().Active().Create("Lobby").Add<LobbySessionProvider>();
    listening = {
        session->AddListener<SessionProvider::Connected>(Note("connected")),
        session->AddListener<LobbyUserRegistered>(Note("registered")),
        session->AddListener<SessionProvider::Disconnected>(
            [this](const SessionProvider::Disconnected& event) { notes.push_back(EnumUtil::ToString(event.Reason)); }),
    };
  }

  // By the wall clock: the server has a thread of its own.
  bool Await(const std::function<bool()>& condition) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition() && std::chrono::steady_clock::now() < limit) {
      Loop::Main().RunFrame();
      std::this_thread::yield();
    }
    // Asked once more, since the last frame may have made it true just as the time ran out.
    return condition();
  }
  void Connect() {
    session->Initialize(server.Address("/Kavon"));
    // The introduction travels over the open connection, so once the server has it, the client has
    // noted that it is connected.
    ASSERT_TRUE(Await([&] { return server.Received().size() == 1; }));
    EXPECT_THAT(TakeNotes(), ElementsAre("connected"));
  }

  TestWebSocketServer server;
  std::optional<Device> device;
  Ref<LobbySessionProvider> session;
  std::vector<Subscription> listening;
};

TEST_F(LobbySessionTest, IntroducesTheUserOnOneConnectionAndDropsNonsense) {
  EXPECT_THROW(session->Write(std::make_shared<GetLobbyGames>()), std::logic_error);
  // Connect() calls Initialize again while this attempt is under way, and the single target
  // checked below shows that no second connection is opened.
  session->Initialize(server.Address("/Kavon"));
  EXPECT_TRUE(session->Connecting());
  Connect();
  EXPECT_THAT(server.Targets(), ElementsAre("/Kavon"));
  EXPECT_THAT(server.Received()[0], testing::AllOf(HasSubstr("RegisterLobbyUser"), HasSubstr("clientPlatform")));

  // None of the frames before the last may leave a note, not even the one that bears the name of
  // the client's own Disconnected event. Frames keep their order, so the note of the registration
  // shows that those before it have been dealt with.
  for (const char* frame : {"", "{", "[1]", R"({"name":"Unheard","value":{}})", R"({"name":"Disconnected","value":{}})",
                            R"({"name":"LobbyLeft","value":{"gameID":"none"}})", registered})
    server.Send(frame);
  ASSERT_TRUE(Await([&] { return !notes.empty(); }));
  session->Logout();
  // The logout has already ended the session, so this raises no second event.
  session->Terminate(DisconnectReasons::Error);
  EXPECT_THAT(notes, ElementsAre("registered", "Logout"));
  EXPECT_FALSE(session->Initialized());
}

TEST_F(LobbySessionTest, AnOrderlyCloseIsMendedButNotTwiceWithoutAWord) {
  Connect();
  server.Close(1000);
  // The second message is the introduction again, sent on a new connection.
  ASSERT_TRUE(Await([&] { return server.Received().size() == 2; }));
  // After this word from the server, the next close is mended too.
  server.Send(registered);
  server.Close(1001);
  ASSERT_TRUE(Await([&] { return server.Received().size() == 3; }));
  EXPECT_TRUE(session->Initialized());

  // The third connection closes before the server has said anything on it, and no fourth is made.
  server.Close(1008);
  ASSERT_TRUE(Await([&] { return !session->Initialized(); }));
  EXPECT_THAT(notes, ElementsAre("connected", "registered", "connected", "Timeout"));
  EXPECT_EQ(server.Targets().size(), 3u);
}

TEST_F(LobbySessionTest, ABrokenConnectionEndsIt) {
  Connect();
  // Unlike Close, this isn't mended: the session ends at once with an error.
  server.HangUp();
  ASSERT_TRUE(Await([&] { return !session->Initialized(); }));
  EXPECT_THAT(notes, ElementsAre("Error"));
}

TEST_F(LobbySessionTest, OneThatNeverOpenedEndsWithoutAnEvent) {
  server.SetManner(TestWebSocketServer::Manner::Refusing);
  session->Initialize(server.Address());
  ASSERT_TRUE(Await([&] { return !session->Connecting(); }));
  EXPECT_FALSE(session->Initialized());
  // No end is announced, because no connection was announced before it.
  EXPECT_THAT(notes, IsEmpty());
}

}  // namespace
}  // namespace client::online
