/*
 * Checks the hub that passes messages between a session and the listeners in the client.
 * FakeSession stands in for the network: a test fills its queue and reads what was written to it.
 * Each frame, the hub takes waiting messages from the session and dispatches them by type, while
 * DispatchOfflineMessage does the same for one message without a session or a frame. The later
 * tests build on this with requests that wait for an answer, a queue that can be suspended, and
 * commands that messages start.
 */
#include <deque>

#include "client/core/quiet_test.h"
#include "client/online/account/account.h"
#include "client/online/session/session_commands.h"
#include "foundation/analytics/analytics.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/sequences/sequence_command_factory.h"
#include "foundation/json/json.h"
#include "foundation/messages/message.h"
#include "platform/device/device.h"

namespace client::online {
namespace {

struct HubPing : NetworkMessageEvent {
  explicit HubPing(int number = 0) : number(number) {}
  int number;
  // Missing from the description below, so it is lost when a ping is turned into text and back.
  int unnamed = 0;
  DESCRIBED(HubPing);
};
struct HubRefusal : NetworkMessageEvent {
  DESCRIBED(HubRefusal);
};
DESCRIBE(HubPing, NetworkMessageEvent, MEMBER(number, "number"))
DESCRIBE(HubRefusal, NetworkMessageEvent)

std::shared_ptr<HubPing> Ping(int number) { return std::make_shared<HubPing>(number); }

struct FakeSession final : IAsyncDroskSession {
  // Active until Close gives it a reason.
  bool Active() const override { return !reason; }
  bool Reconnecting() const override { return false; }
  std::string Version() const override { return "v1"; }
  const SerializableAccount& Account() const override { return account; }
  int LatencyAverage() const override { return 40; }
  double ElapsedSeconds() const override { return 9; }
  DroskTime ServerTimeNow() const override { return {}; }
  // Kept as the text at the moment of writing, so later changes to the message don't show.
  void Write(ObjectPtr message) override { written.push_back(JSON::ToJSON(Value(message))); }
  ObjectPtr GetNextMessage() override {
    // Doesn't look at the reason: what is waiting can still be fetched after Close.
    if (waiting.empty()) return nullptr;
    const ObjectPtr next = waiting.front();
    waiting.pop_front();
    return next;
  }
  ObjectPtr TryDequeueSilentReconnectEvent() override { return nullptr; }
  // The first reason stands: Timeout followed by Logout leaves Timeout.
  void Close(DisconnectReasons why) override { reason = reason.value_or(why); }
  // There is no reason before Close, so this may be asked only of a closed session.
  DisconnectReasons DisconnectReason() const override { return *reason; }
  int SocketError() const override { return 0; }
  std::exception_ptr Exception() const override { return nullptr; }

  SerializableAccount account;
  std::deque<ObjectPtr> waiting;
  std::vector<std::string> written;
  std::optional<DisconnectReasons> reason;
};

class SessionTest : public QuietTest {
 protected:
  SessionTest() {
    // Sanitizing reads a message back by the name of its class, so the class has to be known.
    // HubRefusal isn't registered, as no test sends one through text.
    classes::Register<HubPing>();
    Start();
    hub = &Create("Hub").Add<SessionProvider>();
  }
  void Connect() {
    const Subscription heard = hub->AddListener<SessionProvider::Connected>(Note("connected"));
    hub->Initialize(session);
    // No frame has run, so Initialize raises the event itself, before it returns.
    EXPECT_THAT(TakeNotes(), ElementsAre("connected"));
  }

  SessionProvider* hub;
  std::shared_ptr<FakeSession> session = std::make_shared<FakeSession>();
};

TEST_F(SessionTest, AMessageReachesTheListenersOfItsBasesOrIsReportedAsDropped) {
  Subscription heard = hub->AddListener<NetworkMessageEvent>(Note("any"));
  hub->DispatchOfflineMessage(Ping(1));
  EXPECT_THAT(notes, ElementsAre("any"));
  // Ends the subscription, which leaves the second ping without a listener.
  heard = nullptr;
  hub->DispatchOfflineMessage(Ping(1));
  EXPECT_THAT(TakeComplaints(), ElementsAre("Dropping unhandled event: HubPing"));
}

TEST_F(SessionTest, SanitizingLeavesWhatSurvivesTheText) {
  std::shared_ptr<HubPing> got;
  const Subscription heard = hub->AddListener<HubPing>([&](std::shared_ptr<HubPing> message) { got = message; });
  const auto sent = Ping(7);
  sent->unnamed = 5;
  hub->DispatchOfflineMessage(sent);
  EXPECT_EQ(got, sent);
  // The listener now gets a new object read from text: 7 comes through, while the 5 in the
  // undescribed field is back to 0.
  hub->DispatchOfflineMessage(sent, /*sanitize=*/true);
  EXPECT_EQ(got->number, 7);
  EXPECT_EQ(got->unnamed, 0);
  // No class has this name, so the text can't be read back.
  EXPECT_THROW(hub->DispatchOfflineMessage(std::make_shared<SimpleMessage>("Unknown"), true), std::runtime_error);
}

TEST_F(SessionTest, ASessionDeliversAllThatItHasAndThenItsEndOnce) {
  EXPECT_THROW(hub->Write(Ping(1)), std::logic_error);
  Connect();
  // The hub refuses another session while it still has one, even if it is the same.
  EXPECT_THROW(hub->Initialize(session), std::logic_error);
  hub->WriteSimpleMessage("GetDeckList");
  EXPECT_THAT(session->written, ElementsAre(R"({"name":"GetDeckList","value":null})"));

  const Subscription pings =
      hub->AddListener<HubPing>([&](HubPing& ping) { notes.push_back(std::to_string(ping.number)); });
  const Subscription end = hub->AddListener<SessionProvider::Disconnected>([&](SessionProvider::Disconnected& event) {
    notes.push_back(EnumUtil::ToString(event.Reason));
    EXPECT_THAT(event.RecentLatencySamples, ElementsAre(40));
  });
  // The refusal has no listener here, and it must not hold up the ping behind it.
  session->waiting = {Ping(1), std::make_shared<HubRefusal>(), Ping(2)};
  // The session is closed before a frame has fetched anything, yet both pings are heard ahead of
  // the end.
  hub->Terminate(DisconnectReasons::Timeout);
  RunFrame();
  // A second frame would show it if the end were told twice.
  RunFrame();
  EXPECT_THAT(notes, ElementsAre("1", "2", "Timeout"));
  EXPECT_THROW(hub->Session(), std::logic_error);
}

TEST_F(SessionTest, AListenerMayConnectAgainWhenItHearsOfTheEnd) {
  Connect();
  const Subscription again = hub->AddListener<SessionProvider::Disconnected>([&] {
    // The old fake keeps its reason and so stays closed. Connecting works inside the listener
    // because the hub has let go of the old session before it tells of the end; otherwise
    // Initialize would throw.
    session = std::make_shared<FakeSession>();
    Connect();
  });
  hub->Terminate(DisconnectReasons::Error);
  RunFrame();
  EXPECT_TRUE(hub->Initialized());
}

TEST_F(SessionTest, LoggingOutIsReportedAndClosesTheSession) {
  struct Recorder final : IAnalyticsManager {
    // Builds the body at once, while the hub still has the session that the message describes.
    void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override { body = message->Body(*this); }
    bool Enabled() const override { return true; }
    std::string URL() const override { return ""; }
    std::string Game() const override { return ""; }
    std::string body;
  };
  const Device device({.home = folder});
  const auto recorder = std::make_shared<Recorder>();
  AnalyticsSingleton::SetAnalytics(recorder);
  Connect();
  hub->Logout();
  // The analytics are shared by the whole process, so the recorder is taken out before the checks.
  AnalyticsSingleton::SetAnalytics(nullptr);
  // The session_id is what the fake returns as its version.
  EXPECT_THAT(recorder->body, testing::ContainsRegex(R"("occured".*"session_id":"v1".*"AccountLogout")"));
  EXPECT_EQ(session->reason, DisconnectReasons::Logout);
}

TEST_F(SessionTest, ARequestEndsWithAnAcceptedAnswerARefusalOrTheEndOfTheConversation) {
  using enum SessionResponseResult;
  // Destroying the hub has to come last, because the loop below makes no new one.
  const std::pair<std::function<void()>, SessionResponseResult> cases[] = {
      {[&] { hub->DispatchOfflineMessage(Ping(2)); }, Success},
      {[&] { hub->DispatchOfflineMessage(std::make_shared<HubRefusal>()); }, Failure},
      {[&] { hub->Terminate(DisconnectReasons::DuplicateLogin), RunFrame(); }, Error},
      {[&] { hub->Destroy(), RunFrame(); }, Error},
  };
  for (const auto& [happen, result] : cases) {
    // Opens the fake again after Terminate, since it counts as closed while it has a reason.
    session->reason.reset();
    // This happens in the first round and after the Terminate in the third; the other rounds go on
    // with the same connection.
    if (!hub->Initialized()) Connect();
    WriteToSessionAndAwaitResponse<HubPing, HubRefusal> request(*hub, Ping(0),
                                                                [](const HubPing& ping) { return ping.number == 2; });
    EXPECT_TRUE(request.Step());
    // Has the right type but not the number 2 that the filter asks for, so the request goes on
    // waiting.
    hub->DispatchOfflineMessage(Ping(1));
    EXPECT_TRUE(request.Step());
    happen();
    EXPECT_FALSE(request.Step());
    EXPECT_EQ(request.ResponseResult(), result);
    EXPECT_EQ(request.Response != nullptr, result == Success);
    // A refusal is an answer too. The command itself fails only when the conversation ends without
    // one.
    EXPECT_EQ(request.Status().Failed(), result == Error);
  }
  // One write for each of the four rounds, although each request was stepped three times.
  EXPECT_EQ(session->written.size(), 4);
}

TEST_F(SessionTest, AnAnswerInsideTheWriteEndsTheFirstStep) {
  WriteToSessionAndAwaitResponse<HubPing> request(*hub, Ping(3));
  // There is no session here: the ping goes to the hub's own listeners instead, and the request is
  // one of them. It has to listen before it writes, or it would miss this answer.
  request.DispatchOffline = true;
  EXPECT_FALSE(request.Step());
  EXPECT_EQ(request.Response->number, 3);
}

TEST_F(SessionTest, MessagesWaitWhileTheQueueIsSuspendedButNotTheSessionsEnd) {
  Connect();
  Subscription quiet;
  const std::vector<Subscription> heard = {hub->AddListener<HubPing>([&](const HubPing& ping) {
                                             Note(std::to_string(ping.number))();
                                             // Takes effect within the frame: 2 and 3 are ready
                                             // but stay where they are until the subscription is
                                             // given up.
                                             if (ping.number == 1) quiet = hub->SuspendQueue();
                                           }),
                                           hub->AddListener<SessionProvider::Disconnected>(Note("disconnected"))};
  session->waiting = {Ping(1), Ping(2), Ping(3)};
  RunFrame();
  RunFrame();
  EXPECT_THAT(TakeNotes(), ElementsAre("1"));
  quiet.reset();
  RunFrame();
  EXPECT_THAT(TakeNotes(), ElementsAre("2", "3"));
  quiet = hub->SuspendQueue();
  hub->Terminate(DisconnectReasons::Logout);
  // The end is told although the queue is still suspended; otherwise nobody would learn of it
  // while quiet is held.
  RunFrame();
  EXPECT_THAT(TakeNotes(), ElementsAre("disconnected"));
}

TEST_F(SessionTest, AMessagesCommandStartsBeforeItsListenersHear) {
  struct Factory final : IMessageToCommandFactory {
    CommandPtr Create(const ObjectPtr& message) override {
      // For a null command the hub goes straight to the listeners, as the refusal shows.
      return std::dynamic_pointer_cast<HubPing>(message) ? AsCommand(steps()) : nullptr;
    }
    Steps<Wait> steps() {
      started();
      co_return;
    }
    std::function<void()> started;
  };
  // The tagged services give the hub an executor for the command that the factory makes.
  Create("Services").Add<CommandExecutor>().Object().SetTag(Finder::Tag);
  const auto factory = std::make_shared<Factory>();
  factory->started = Note("command");
  hub->MessageFactory = factory;
  const std::vector<Subscription> heard = {hub->AddListener<HubPing>(Note("ping")),
                                           hub->AddListener<HubRefusal>(Note("refusal"))};
  hub->DispatchOfflineMessage(Ping(1));
  hub->DispatchOfflineMessage(std::make_shared<HubRefusal>());
  // No frame has run, so the command takes its first step inside the dispatch, ahead of the ping's
  // listener.
  EXPECT_THAT(TakeNotes(), ElementsAre("command", "ping", "refusal"));
}

}  // namespace
}  // namespace client::online
