/*
 * Runs the client's line to the game server against a peer in the test: signing in, passing
 * messages, mending a broken line and giving up. A test signs in, waits until it is served, then
 * makes the peer hang up, fall silent, refuse or send odd things, and looks at what the hub
 * reports, which complaints are left and whether the session returns. Long waits are skipped by
 * advancing the main clock, after which the loop must run briefly for timers to notice.
 */
#include "framework/online/line/game_server.h"

#include <numeric>

#include "client/online/web/certificate_validator.h"
#include "foundation/attributes/core_attributes.h"
#include "framework/online/session_test.h"
#include "platform/storage/cipher.h"
#include "platform/storage/files.h"

namespace framework::online {
namespace {

// A message that carries just a number, so that a lost, repeated or misplaced one shows in what
// was received.
struct Counted final : NetworkMessageEvent {
  explicit Counted(int number = 0) : number(number) {}
  int number;
  DESCRIBED(Counted);
};
DESCRIBE(Counted, NetworkMessageEvent, MEMBER(number, "number"))

std::string textOf(int number) { return JSON::ToJSON(Value(std::make_shared<Counted>(number))); }

class GameServerLine : public SessionTest {
 protected:
  // Without this the name in the message would be unknown to the client, and the message would be
  // passed over.
  GameServerLine() { classes::Register<Counted>(); }
};

TEST_F(GameServerLine, ServesWhoeverIsSignedIn) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  EXPECT_EQ(hub->Account().username, ada.email);
  accounts->Out();
  ASSERT_TRUE(RunUntil([&] { return !peer.Serves(ada); }));
  EXPECT_FALSE(hub->Initialized());
}

TEST_F(GameServerLine, TellsAServerThatTakesNoTokensNothingOfThePassword) {
  peer.authTypes = {"sha1"};
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return !complaints.empty(); }));
  // The extra second gives a second attempt or complaint time to show, since exactly one complaint
  // is expected.
  RunFor(1);
  EXPECT_THAT(TakeComplaints(), ElementsAre(testing::AllOf(HasSubstr("refuses to sign in Ada+1001"),
                                                           HasSubstr("platform is not in ValidAuthTypes"))));
  EXPECT_FALSE(peer.Serves(ada) || hub->Initialized());
}

TEST_F(GameServerLine, ShowsTheTokenToAServerThatNamesNoWayToSignIn) {
  // An empty list forbids nothing, unlike the list above, which names another way and leaves out
  // the token.
  peer.authTypes = {};
  SignInAsAda();
  EXPECT_TRUE(IsServed());
}

TEST_F(GameServerLine, PassesOverMessagesThatANewerServerWordsOtherwise) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  const Subscription listening[] = {
      hub->AddListener<Counted>([&](const Counted& message) { notes.push_back(std::to_string(message.number)); }),
      hub->AddListener<SessionProvider::Disconnected>(Note("ended"))};
  // The JSON is sound and the class is known, but the value of the enum isn't. That costs this one
  // message and not the session.
  const std::string odd = R"({"name":"Notification","value":{"notificationType":"Whispered"}})";
  for (int times = 0; times < 300; ++times) peer.Send(ada, odd);
  peer.Send(ada, textOf(1));
  // Within a bundle the odd message is dropped as well, and its neighbour still arrives.
  peer.Send(ada, R"({"name":"MessageBundleMessage","value":{"messages":[)" + odd + ',' + textOf(2) + "]}}");
  ASSERT_TRUE(RunUntil([&] { return notes.size() == 2; }));
  EXPECT_THAT(notes, ElementsAre("1", "2"));
  // There are 301 unreadable messages but two complaints, so repeats must not fill the log.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("can't be read"), HasSubstr("No member of NotificationTypes")))
      << "so many are told of once";
}

TEST_F(GameServerLine, EndsWithADamagedMessageAndComesBack) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  DisconnectReasons reason = DisconnectReasons::UNKNOWN;
  const Subscription listening = hub->AddListener<SessionProvider::Disconnected>(
      [&](const SessionProvider::Disconnected& end) { reason = end.Reason; });
  // Without its first brace the text isn't JSON. Here the session ends with an error, where an
  // unknown value would have been passed over.
  peer.Send(ada, textOf(1).substr(1));
  ASSERT_TRUE(RunUntil([&] { return !hub->Initialized(); }));
  RunFor(0.1);
  EXPECT_EQ(reason, DisconnectReasons::Error);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("damaged")));
  EXPECT_TRUE(RunUntil([&] { return hub->Initialized(); }, 40));
}

TEST_F(GameServerLine, CanBeSignedInOnByADigestOfThePassword) {
  const GameServerPrefsTable& prefs = GameServerPrefs();
  for (const std::string& password : {ada.password, std::string("another")}) {
    // The session is opened and signed in by the bare commands, without the hub, and the server's
    // certificate is compared with the configured one. The second round has a wrong password and
    // must fail, so the success of the first means something.
    const auto opening = std::make_shared<OpenSession>(
        prefs.GameServerURL.Get(),
        TlsSettings{.accept = CertificateValidator({FromBase64(prefs.GameServerCertificate.Get())})});
    Finish(CommandExecutor::Get().Execute(opening));
    ASSERT_TRUE(opening->Session);
    const auto login = std::make_shared<AuthenticateDigest>(opening->Session, Credentials{ada.email, password});
    Finish(CommandExecutor::Get().Execute(login));
    EXPECT_EQ(login->Status().Succeeded(), password == ada.password);
  }
}

TEST_F(GameServerLine, KeepsTheAccountAsTheServerHasIt) {
  const auto screenName = [this] { return accounts->Account().GetAttributeValue(CoreAttributes::ScreenName, ""); };
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  EXPECT_EQ(screenName(), "Ada");
  peer.Send(ada, R"({"name":"AccountPropertiesUpdated","value":{"accountID":")" + ada.id +
                     R"(","attributes":[{"name":10360,"value":"Adele"}]}})");
  EXPECT_TRUE(RunUntil([&] { return screenName() == "Adele"; }));
}

TEST_F(GameServerLine, IsAskedOnceMoreWithARenewedToken) {
  service.JoinLoop();
  for (const auto& [key, path] : {std::pair{"PlatformAuthURL", ""}, {"NotificationURL", "/notifications/v1/"}})
    Configuration::Find()->SetWithoutSave(key, service.network.Address(path));
  SignInAsAda();
  // The signature changes after signing in, so the server refuses the token already in hand. One
  // refusal is therefore expected among the complaints before the renewed token is taken.
  ada.signature = "signed-anew";
  EXPECT_TRUE(IsServed());
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("refuses to sign in Ada+1001")));
}

TEST_F(GameServerLine, AsksAgainWhereTheServerCannotTellWhoItIs) {
  peer.isConfused = true;
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return !complaints.empty(); }));
  peer.isConfused = false;
  // The next attempt comes after a pause, hence the long limit.
  EXPECT_TRUE(RunUntil([&] { return hub->Initialized(); }, 40));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Who?")));
}

TEST_F(GameServerLine, ThatBreaksMendsItselfAndNothingIsLostOrComesTwice) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  std::vector<int> received;
  int mended = 0, number = 0;
  const Subscription listening[] = {
      hub->AddListener<Counted>([&](const Counted& message) { received.push_back(message.number); }),
      hub->AddListener<SilentReconnectSucceded>([&] { ++mended; })};
  // Sends the same number both ways, so that both sides should end up with the same row of
  // numbers.
  const auto exchange = [&] {
    ++number;
    hub->Write(std::make_shared<Counted>(number));
    peer.Send(ada, textOf(number));
  };

  // Each round has three exchanges and two breaks, which makes nine numbers and six mended lines
  // in the end.
  for (int breaks = 1; breaks <= 3; ++breaks) {
    exchange();
    // The line breaks while the client's acknowledgement is still under way.
    ASSERT_TRUE(RunUntil([&] { return received.size() == static_cast<std::size_t>(number); }));
    peer.HangUp();
    // This exchange starts while the line is down, so both sides have to keep their message until
    // it is mended.
    exchange();
    ASSERT_TRUE(RunUntil([&] { return mended == 2 * breaks - 1; }));
    // Now the client's message arrives, and what the server answers doesn't.
    peer.FallSilent();
    exchange();
    // Time enough for the client's message to reach the peer. Without an answer the client must
    // send it again after the break, and the peer must recognise it as one it has.
    RunFor(0.2);
    peer.HangUp();
    ASSERT_TRUE(RunUntil([&] { return mended == 2 * breaks; }));
  }
  // Waiting for at least nine, and a little longer, lets surplus messages arrive, so that the
  // comparison below would find them.
  ASSERT_TRUE(RunUntil([&] { return received.size() >= 9 && peer.Heard().size() >= 9; }));
  RunFor(0.3);

  std::vector<int> all(9);
  std::iota(all.begin(), all.end(), 1);
  EXPECT_EQ(received, all);
  std::vector<std::string> texts;
  for (const int each : all) texts.push_back(textOf(each));
  EXPECT_EQ(peer.Heard(), texts);
  // One repeat for each round shows that messages really were sent twice and weeded out.
  EXPECT_GE(peer.Repeated(), 3);
}

TEST_F(GameServerLine, ThatFallsSilentIsMadeAnew) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  const Subscription listening[] = {hub->AddListener<SilentReconnectStarted>(Note("broken")),
                                    hub->AddListener<SilentReconnectSucceded>(Note("mended"))};
  // The first ping is answered. The second meets silence, but that alone changes nothing until
  // PongTimeout has passed as well.
  Clock::Main().Advance(DroskSocket::PING_DELAY);
  RunFor(0.1);
  peer.FallSilent();
  Clock::Main().Advance(DroskSocket::PING_DELAY);
  RunFor(0.1);
  EXPECT_THAT(notes, IsEmpty());
  Clock::Main().Advance(DroskSocket::PongTimeout);
  RunFor(0.1);
  EXPECT_THAT(notes, ElementsAre("broken"));
  peer.HangUp();
  EXPECT_TRUE(RunUntil([&] { return notes.size() == 2; }));
}

TEST_F(GameServerLine, ThatIsLostLeavesTheUserSignedInAndComesBack) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  // The server forgets the session, so the line can't be mended: the attempt is refused, and a new
  // session must be opened for the same account.
  peer.HangUp(/*forget=*/true);
  ASSERT_TRUE(RunUntil([&] { return !hub->Initialized(); }));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("There is no such session")));
  RunFor(0.1);
  EXPECT_EQ(accounts->Account().Username(), ada.email);
  EXPECT_TRUE(RunUntil([&] { return peer.Serves(ada); }, 40));
}

// Until the session is found, the client keeps the acknowledgement of each frame, and compares each new frame with all
// of them.
TEST_F(GameServerLine, ThatTalksOnAndOnBeforeItMendsIsMadeAnew) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  std::string noise;
  // These are 1100 empty frames with different IDs, so none can be dismissed as a repeat.
  for (std::uint32_t id = 1000; id < 2100; ++id) noise += RawMessage{id, RawFlags::CLEAR, ""}.ToBytes();
  // Just the attempts to reconnect are answered with the noise.
  peer.retort = [&](const RawMessage& frame) { return frame.Flags & RawFlags::ReconnectSession ? noise : ""; };
  peer.HangUp();
  ASSERT_TRUE(RunUntil([&] { return !complaints.empty(); }));
  EXPECT_EQ(complaints.front(), "The game server has sent what can't be a frame.");
  // The connection is dropped but the session isn't: the next attempt, which gets no noise, can
  // still mend it.
  EXPECT_TRUE(hub->Session().Reconnecting());
  peer.retort = {};
  EXPECT_TRUE(RunUntil([&] { return !hub->Session().Reconnecting(); }));
  TakeComplaints();
}

TEST_F(GameServerLine, IsGivenUpAfterSomeMinutesWhateverTheServerAllows) {
  // Nothing is expected to listen on this port, so each attempt is refused at once.
  DroskSocket socket("127.0.0.1", 1, {});
  GrantedSession granted;
  granted.session = "session";
  // The server allows the largest int in seconds. The client's own limit must win: one second
  // before it the socket is still active, and at the limit it is given up.
  granted.options = {{"ReconnectEnabled", "true"}, {"ReconnectAttemptDuration", "2147483647"}};
  socket.SetSession(granted);
  ASSERT_TRUE(RunUntil([&] { return socket.Reconnecting(); }));
  Clock::Main().Advance(DroskSocket::LongestReconnectDuration - 1);
  RunFor(0.1);
  EXPECT_TRUE(socket.Active());
  Clock::Main().Advance(1);
  EXPECT_TRUE(RunUntil([&] { return !socket.Active(); }, 1));
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("Connection refused")));
}

TEST_F(GameServerLine, HasHalfAMinuteForALoginHoweverMuchTheServerSays) {
  const std::string pong = RawMessage{0, RawFlags::PingPong, ""}.ToBytes();
  const std::string more = RawMessage{0, RawFlags::CLEAR, R"({"name":"RequestedUsername","value":{}})"}.ToBytes();
  bool isSigningIn = false;
  peer.retort = [&](const RawMessage& frame) {
    // Once the login has begun this stays true, so each later frame, pings included, is answered
    // with a pong and two messages but not with an answer to the login.
    isSigningIn |= frame.Body.find("StartAuthentication") != frame.Body.npos;
    return isSigningIn ? pong + more + more : "";
  };
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return isSigningIn; }));
  // Nine ping intervals pass without a complaint, and the tenth ends the login. The pongs and
  // messages keep the line alive but must not extend the time for signing in.
  for (int pings = 0; pings < 9; ++pings) {
    Clock::Main().Advance(DroskSocket::PING_DELAY);
    RunFor(0.1);
  }
  EXPECT_THAT(complaints, IsEmpty());
  Clock::Main().Advance(DroskSocket::PING_DELAY);
  RunFor(0.1);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("refuses to sign in Ada+1001")));
}

TEST_F(GameServerLine, LeavesOnlyOneHarmlessLineOfWhatTheServerComplainsAbout) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  peer.retort = [](const RawMessage& frame) {
    // The complaint sends back the client's own request, session included, with a line break and a
    // thousand more characters. In the log the session must be masked, the break gone and the
    // length below 300.
    const std::string complaint = "No such session:\n" + frame.Body + std::string(1000, '!');
    return RawMessage{0, RawFlags::ConnectionError, complaint}.ToBytes();
  };
  peer.HangUp();
  ASSERT_TRUE(RunUntil([&] { return !hub->Initialized(); }));
  EXPECT_THAT(TakeComplaints(),
              ElementsAre(testing::AllOf(HasSubstr(R"("session":"***")"), testing::Not(HasSubstr("\n")),
                                         testing::SizeIs(testing::Lt(300)))));
}

TEST_F(GameServerLine, EndsWhenTheAccountSignsInElsewhere) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  const Subscription listening = hub->AddListener<SessionProvider::Disconnected>(
      [this](const SessionProvider::Disconnected& end) { notes.push_back(EnumUtil::ToString(end.Reason)); });
  // The next attempt would be due.
  Clock::Main().Advance(60);
  RunFor(0.1);
  peer.Send(ada, R"({"name":"AccountDuplicateLogin","value":{}})");
  ASSERT_TRUE(RunUntil([&] { return !notes.empty(); }));
  EXPECT_THAT(notes, ElementsAre("DuplicateLogin"));
  // After other losses the client returns by itself when this much time has passed. Here it must
  // stay away, or the two devices would push each other out in turn, until ComeBack is called.
  Clock::Main().Advance(60);
  RunFor(1);
  EXPECT_FALSE(peer.Serves(ada)) << "the other device keeps it";
  EXPECT_EQ(hub->WhyAway(), Absence::Elsewhere);
  hub->ComeBack();
  EXPECT_TRUE(IsServed());
}

TEST_F(GameServerLine, ShowsItsCertificateToAServerThatAsksForOne) {
  peer.wantsCertificate = true;
  SignInAsAda();
  RunFor(1);
  EXPECT_FALSE(hub->Initialized());
  // The complaints of the failed attempts aren't looked at, as the test is about what happens once
  // there is a certificate.
  TakeComplaints();
  const TestIdentity client = TestAuthority().Issue("client");
  for (const auto& [key, pem] :
       {std::pair{"GameServerClientCertificate", client.certificate}, std::pair{"GameServerClientKey", client.key}}) {
    // The settings hold paths and not the PEM text, so the files have to be there before the
    // client comes back.
    const std::filesystem::path file = folder / key;
    files::Write(file, pem);
    Configuration::Find()->SetWithoutSave(key, file.string());
  }
  hub->ComeBack();
  EXPECT_TRUE(IsServed());
}

}  // namespace
}  // namespace framework::online
