/*
 * Checks the client of the friends service over a real WebSocket to a local server that plays the
 * service. A frame is a JSON object with its type under c and its content under v. Once connected,
 * the client shows its token, hears that it is authenticated, asks for the profile and fills three
 * lists from it: friends, invitations and blocked accounts. Say(), SentBy() and EndConnection()
 * turn the traffic into steps, each of which runs frames until its sign has come. The fixture
 * notes the change events of the lists, which show what a message has touched.
 */
#include <ranges>

#include "client/online/platform_client_test.h"
#include "client/online/social/friend_commands.h"
#include "foundation/commands/decorators.h"
#include "foundation/util/text.h"
#include "support/servers/test_websocket_server.h"

namespace client::online {
namespace {

using Manner = TestWebSocketServer::Manner;

// The body is inserted as raw JSON, so a test can also pass one of the wrong kind, such as an
// array.
std::string frame(const std::string& type, const std::string& body = "{}") {
  return fmt::format(R"({{"c":"{}","v":{}}})", type, body);
}
std::string person(const std::string& id, const std::string& name, bool online = false) {
  return fmt::format(R"({{"accountId":"{}","username":"{}","online":{}}})", id, name, online);
}
// The receiver is called To in each invitation, and the request that withdraws one has to repeat
// that name.
std::string invitation(const std::string& from, const std::string& fromName, const std::string& to) {
  return fmt::format(R"({{"from":"{}","fromUsername":"{}","to":"{}","toUsername":"To"}})", from, fromName, to);
}

// Bob has the friends Cy, who is online, and al. Ada has invited him.
class PlatformProviderTest : public PlatformClientTest {
 protected:
  PlatformProviderTest() {
    SignIn();
    social.Answer([](const std::string& heard) -> std::vector<std::string> {
      // Compares just the beginning, because the token follows in the same frame.
      if (heard.starts_with(R"({"c":"Authenticate")")) return {frame("Authenticated")};
      // Other messages get no answer, so a test sends for itself what the service would say.
      if (heard != frame("GetProfile")) return {};
      return {
          frame("Profile", fmt::format(R"({{"roster":[{},{}],"invitations":{{"from":[{}]}},"maxRosterLimit":50}})",
                                       person("a", "al"), person("c", "Cy", true), invitation(adaID, "Ada", bobID)))};
    });
  }

  void Connect() {
    Run<ConnectPlatformSocket>(social.Address(), "kavon");
    // A friend in the list shows that the profile has been handled, and so that the client is
    // authenticated and may make requests.
    ASSERT_TRUE(HasFriends());
  }
  bool HasFriends() {
    return RunUntil([&] { return !provider->Friends.All().empty(); });
  }
  // Returns when the client has handled it.
  void Say(const std::string& text) {
    // Declared before the handler that refers to it, so the handler is gone first.
    bool handled = false;
    const Subscription marker = provider->AddHandler<incoming::Pong>([&](const auto&) { handled = true; });
    social.Send(text);
    // Frames are handled in the order in which they were sent. Once the Pong has arrived, the text
    // before it has been dealt with, even if the client ignored it.
    social.Send(frame("Pong"));
    ASSERT_TRUE(RunUntil([&] { return handled; }));
  }
  // Returns the next message that the service gets from the client.
  std::string SentBy(const std::function<void()>& request) {
    // The number of messages so far is also the index of the next one: with 2 received, the answer
    // is at 2.
    const std::size_t before = social.Received().size();
    request();
    return RunUntil([&] { return social.Received().size() > before; }) ? social.Received()[before] : "nothing";
  }
  // Returns when the client has noticed.
  void EndConnection(const std::function<void()>& end) {
    bool ended = false;
    // Listens before the end is brought about, as signing out or disconnecting may raise the event
    // at once.
    const Subscription marker = provider->AddHandler<SocketDisconnected>([&](const auto&) { ended = true; });
    end();
    ASSERT_TRUE(RunUntil([&] { return ended; }));
  }
  std::string FriendNames() const {
    return JoinString(provider->Friends.All() | std::views::transform(&RosterEntry::username), " ");
  }

  TestWebSocketServer social;
  const std::vector<Subscription> changes{provider->Friends.OnUpdated.Listen(Note("friends")),
                                          provider->Invitations.OnUpdated.Listen(Note("invitations")),
                                          provider->Blocked.OnUpdated.Listen(Note("blocked"))};
};

TEST_F(PlatformProviderTest, ItShowsTheTokenThenAsksForTheProfileWhichFillsTheLists) {
  Connect();
  EXPECT_THAT(
      social.Received(),
      ElementsAre(frame("Authenticate", R"({"client":"kavon","token":)" + bobsTokenText + "}"), frame("GetProfile")));
  // The profile names no blocked accounts, yet that list tells of its update too.
  EXPECT_THAT(TakeNotes(), ElementsAre("friends", "invitations", "blocked"));
  // Friends who are online come first, which puts Cy before al.
  EXPECT_EQ(FriendNames(), "Cy al");
  EXPECT_EQ(provider->Friends.OnlineFriends(), 1);
  EXPECT_EQ(provider->MaxRosterLimit(), 50);
  EXPECT_EQ(provider->Invitations.ReceivedInvitations().size(), 1);
  // An invitation that Bob has received doesn't count here, while one that he has sent does.
  EXPECT_FALSE(provider->IsFriendOrPendingInvitation(adaID));
  // This way to get a token isn't available from this provider.
  EXPECT_THROW(provider->GetToken("", "", "", nullptr), std::logic_error);
}

TEST_F(PlatformProviderTest, EachMessageChangesItsListAndTellsOfItOnlyWhereSomebodyWaitsForThat) {
  const std::string pest = "0e570000-0000-0000-0000-000000000000";
  // Invitations from this sender leave the number of received ones as it is, whether they come
  // singly or in a whole list.
  provider->Invitations.SetIsBlocked([&](const AccountID& sender) { return sender == AccountID(pest); });
  Connect();
  // Held across all the steps, to see whether later messages change this object or put another in
  // its place.
  const RosterEntryPtr al = provider->Friends.GetEntryByID("a");
  // Each message with the events that it raises, the friends after it, and the numbers of received and sent invitations
  // and of blocked accounts.
  const std::pair<std::string, std::string> steps[] = {
      {frame("InvitationEntry", invitation(adaID, "Ada", bobID)), "invitations: Cy al 1 0 0"},
      {frame("InvitationEntry", invitation(pest, "Pest", bobID)), "invitations: Cy al 1 0 0"},
      {frame("InvitationEntry", invitation(bobID, "Bob", "d")), "invitations: Cy al 1 1 0"},
      {frame("RosterEntry", person(adaID, "Ada")), "friends invitations: Cy Ada al 0 1 0"},
      {frame("RosterEntry", person("a", "al", true)), "friends: al Cy Ada 0 1 0"},
      {frame("InvitationRemoval", invitation("d", "", bobID)), ": al Cy Ada 0 1 0"},
      {frame("RosterEntry", person("d", "Di")), "friends invitations: al Cy Ada Di 0 0 0"},
      {frame("RosterRemoval", person("x", "")), ": al Cy Ada Di 0 0 0"},
      {frame("RosterRemoval", person("c", "")), "friends: al Ada Di 0 0 0"},
      {frame("Roster"), "friends:  0 0 0"},
      {frame("Invitations", fmt::format(R"({{"from":[{}],"to":[{}]}})", invitation(pest, "Pest", bobID),
                                        invitation(bobID, "Bob", "e"))),
       "invitations:  0 1 0"},
      {frame("InvitationRemoval", invitation(bobID, "", "e")), "invitations:  0 0 0"},
      {frame("BlockedAccounts", R"({"blocks":[)" + person("x", "X") + "]}"), "blocked:  0 0 1"},
      {frame("BlockedAccountEntry", person("x", "X")), ":  0 0 1"},
      {frame("BlockedAccountEntry", person("y", "Y")), "blocked:  0 0 2"},
      {frame("BlockedRemoval", R"({"blockId":"z"})"), ":  0 0 2"},
      {frame("BlockedRemoval", R"({"blockId":"x"})"), "blocked:  0 0 1"}};
  // Clears the notes from connecting, which would otherwise count for the first step.
  TakeNotes();
  // In the fourth step Ada becomes a friend, so her invitation goes and both lists tell of it. The
  // sixth names an invitation from d to Bob, but the one in the list runs from Bob to d, so
  // nothing changes. Repeating Ada's invitation raises an event without adding a second, whereas
  // repeating the blocked account x raises none.
  for (const auto& [message, expected] : steps) {
    Say(message);
    // An empty list of names still leaves its spaces, hence the two after the colon once the
    // friends are gone.
    EXPECT_EQ(fmt::format("{}: {} {} {} {}", JoinString(TakeNotes(), " "), FriendNames(),
                          provider->Invitations.ReceivedInvitations().size(),
                          provider->Invitations.SentInvitations().size(), provider->Blocked.All().size()),
              expected)
        << message;
  }
  // The entry was updated in place when al came online, and it outlives its removal from the list.
  EXPECT_TRUE(al->online);
}

TEST_F(PlatformProviderTest, EachRequestHasTheKeysOfItsType) {
  // There is no connection yet. The count at the end of the test shows that this status isn't sent
  // later either.
  provider->SetUserStatus("dropped");
  Connect();
  PlatformProvider& to = *provider;
  // The keys differ from type to type: the same ID goes under acctID, accountId or to. The
  // quotation mark in the chat message has to arrive escaped.
  const std::pair<std::function<void()>, std::string> requests[] = {
      {[&] { to.UpdateFriends(); }, frame("GetRoster")},
      {[&] { to.UpdateInvitations(); }, frame("GetInvitations")},
      {[&] { to.UpdateBlocked(); }, frame("GetBlockedAccounts")},
      {[&] { to.AddFriendByAccountID("a1"); }, frame("CreateInvitationByAccountID", R"({"acctID":"a1"})")},
      {[&] { to.BlockUser("A"); }, frame("Block", R"({"username":"A"})")},
      {[&] { to.UnblockUser("a1"); }, frame("RemoveBlocked", R"({"accountId":"a1"})")},
      {[&] { to.SetUserStatus("Menus"); }, frame("SetStatus", R"({"status":"Menus"})")},
      {[&] { to.SendChatMessage("a1", "\"hi"); }, frame("Chat", R"({"to":"a1","msg":"\"hi"})")}};
  for (const auto& [request, expected] : requests) EXPECT_EQ(SentBy(request), expected);
  // The 2 are the Authenticate and GetProfile of connecting, so each request has sent exactly one
  // message.
  EXPECT_EQ(social.Received().size(), 2 + std::size(requests));
}

TEST_F(PlatformProviderTest, BeforeAuthenticationRequestsAreRefusedAndAnErrorEndsTheConnectionForAMinute) {
  // The service now stays silent, so the client is connected but not authenticated.
  social.Answer([](const std::string&) { return std::vector<std::string>(); });
  Run<ConnectPlatformSocket>(social.Address(), "kavon");
  provider->SetUserStatus("early");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("requires authentication")));
  // Waits for the Authenticate message, so that the error comes as a reply to it.
  ASSERT_TRUE(RunUntil([&] { return !social.Received().empty(); }));

  EndConnection([&] { social.Send(frame("ServerError")); });
  // After 50 seconds there is no new attempt. The next one falls within the following 40, so it
  // comes between 50 and 90 seconds after the error.
  RunFor(50);
  EXPECT_TRUE(AccountProvider::Token()) << "a running match needs it";
  EXPECT_EQ(social.Received().size(), 1);
  EXPECT_TRUE(RunUntil([&] { return social.Received().size() == 2; }, 40));
  // Without a token there is nothing to show to the service, so Connect reports that instead of
  // trying.
  accounts->Out();
  provider->Connect(social.Address(), "kavon");
  EXPECT_THAT(TakeComplaints(), ElementsAre("You must have a valid token before connecting!"));
}

TEST_F(PlatformProviderTest, AfterAuthenticationNeitherAnErrorNorNonsenseEndsAnything) {
  Connect();
  // An error, an unknown type, a body of the wrong kind and text that isn't JSON. Two of the four
  // are complained about, and the connection outlasts them all.
  for (const std::string& text : {frame("ServerError"), frame("News"), frame("Roster", "[]"), std::string("{\"c")})
    Say(text);
  EXPECT_EQ(TakeComplaints().size(), 2);
  EXPECT_TRUE(AccountProvider::Token() && provider->Connected());
  // A Roster whose body is an array is ignored as a whole. An empty object would have emptied the
  // list.
  EXPECT_EQ(FriendNames(), "Cy al");
}

TEST_F(PlatformProviderTest, ABrokenConnectionIsMadeAgainSoonAndOneThatTheServiceClosedLater) {
  Connect();
  EndConnection([&] { social.HangUp(); });
  RunFor(9);
  // Each connection adds one target, so this shows that none has been attempted within 9 seconds.
  EXPECT_EQ(social.Targets().size(), 1);
  TakeNotes();
  // The notes were cleared, so a new one means that the lists have been filled over the second
  // connection, well before a minute has passed.
  EXPECT_TRUE(RunUntil([&] { return !notes.empty(); }));

  EndConnection([&] { social.Close(1000); });
  RunFor(50);
  // After an orderly close the client waits longer: there is still no third attempt after 50
  // seconds, but there is a connection within the next 40.
  EXPECT_EQ(social.Targets().size(), 2);
  EXPECT_TRUE(RunUntil([&] { return provider->Connected(); }, 40));
  SignIn();  // the token is renewed
  EndConnection([&] { social.Close(1000); });
  // With a token that is newer than the close, the same kind of end is mended within the usual
  // limit of 20 seconds.
  EXPECT_TRUE(RunUntil([&] { return social.Targets().size() == 4; }));
}

TEST_F(PlatformProviderTest, AServiceThatStaysAwayIsAskedOnceAMinuteAndWithoutANetworkNever) {
  Connect();
  // Set before the connection breaks, so that the attempts to mend it meet a service that refuses.
  social.SetManner(Manner::Refusing);
  SetNetwork(Reachability::None);
  EndConnection([&] { social.HangUp(); });
  std::vector<double> attempts;
  // A failed attempt ends with this event too, so its times are those of the attempts. The
  // subscription starts after the first break, which is therefore not counted.
  const Subscription counting =
      provider->AddHandler<SocketDisconnected>([&](const auto&) { attempts.push_back(Clock::Main().RealTime()); });
  RunFor(30);
  // No attempt is made without a network, although three intervals of 10 seconds have passed.
  EXPECT_THAT(attempts, IsEmpty());

  SetNetwork(Reachability::LocalNetwork);
  // Six attempts about 10 seconds apart and a seventh after 60 more make some 120 seconds, well
  // within the 200.
  ASSERT_TRUE(RunUntil([&] { return attempts.size() == 7; }, 200));
  EXPECT_NEAR(attempts[5] - attempts[4], 10, 3);
  EXPECT_NEAR(attempts[6] - attempts[5], 60, 3);
  // The 60 seconds in the complaint match six attempts at intervals of 10. It is made once, not
  // again for the seventh.
  EXPECT_THAT(TakeComplaints(), ElementsAre("Unable to connect to platform provider after 60 seconds"));
}

TEST_F(PlatformProviderTest, SigningOutClosesTheSocketAndWhatWasOnItsWayFillsNoList) {
  Connect();
  // Deliberately not awaited: the entry may still be under way, or be waiting in the client, when
  // Ada's inviter signs out.
  social.Send(frame("RosterEntry", person("d", "Di")));
  EndConnection([&] { accounts->Out(); });
  EXPECT_FALSE(AccountProvider::Token());
  // Neither the old friends nor Di may show, since the lists belong to the account that has left.
  EXPECT_EQ(FriendNames(), "");
  EXPECT_THAT(provider->Invitations.All(), IsEmpty());
}

TEST_F(PlatformProviderTest, AnAttemptThatIsGivenUpShowsNoTokenAndIsNotRepeated) {
  provider->Connect(social.Address(), "kavon");
  // Gives up straight after the call, before a frame has run. The event is still raised, so
  // whoever waits for an end gets one.
  EndConnection([&] { provider->Disconnect(); });
  // Longer than the minute that the client waits at most between attempts.
  RunFor(70);
  EXPECT_FALSE(provider->Connected());
  EXPECT_THAT(social.Received(), IsEmpty());
}

TEST_F(PlatformProviderTest, AHandlerMayConnectAnew) {
  Connect();
  // Replaces the connection while a message from the old one is still being handed to its
  // handlers.
  const Subscription again =
      provider->AddHandler<incoming::Pong>([&](const auto&) { provider->Connect(social.Address("/second"), "kavon"); });
  // Added second, so its turn would come after the reconnect. The Pong belongs to the connection
  // that was given up, so it must not get here.
  const Subscription stale = provider->AddHandler<incoming::Pong>([&](const auto&) { ADD_FAILURE(); });
  social.Send(frame("Pong"));
  // The second connection may fill the list again within a frame, so the test can't wait for an empty one.
  ASSERT_TRUE(RunUntil([&] { return social.Targets().size() == 2; }));
  EXPECT_TRUE(HasFriends());
  EXPECT_THAT(social.Targets(), ElementsAre("/", "/second"));
}

TEST_F(PlatformProviderTest, AFriendCommandEndsWhenTheListsShowThatItHasCounted) {
  Connect();
  Say(frame("InvitationEntry", invitation("i", "Ira", bobID)));
  Say(frame("InvitationEntry", invitation(bobID, "Bob", "d")));
  // The invitation to d, which Bob has sent, makes the fourth command below withdraw it instead of
  // ending a friendship.
  EXPECT_TRUE(provider->IsFriendOrPendingInvitation("d"));
  const std::string cleo = "c1e00000-0000-0000-0000-000000000000";
  struct Case {
    FailablePtr command;
    std::string request;
    std::string answer;
    int status;
  };
  // A command ends with the change that it is waiting for, so the answers are the same frames that
  // the lists use. RemoveFriend picks its request by the lists: a is a friend, d merely invited.
  // SendFriendInvitation tells an account ID from a name by type. An unknown account gives 404,
  // and a whole list of invitations without a new one gives 409.
  const Case cases[] = {
      {std::make_shared<AcceptFriendInvitation>(adaID), frame("AcceptInvitation", R"({"accountId":")" + adaID + "\"}"),
       frame("RosterEntry", person(adaID, "Ada"))},
      {std::make_shared<DeclineFriendInvitation>("i"), frame("DeclineInvitation", R"({"accountId":"i"})"),
       frame("InvitationRemoval", invitation("i", "", bobID))},
      {std::make_shared<RemoveFriend>("a"), frame("RemoveRelationship", R"({"accountId":"a"})"),
       frame("RosterRemoval", person("a", ""))},
      {std::make_shared<RemoveFriend>("d"), frame("RemoveInvitation", R"({"username":"To","account_id":"d"})"),
       frame("InvitationRemoval", invitation(bobID, "", "d"))},
      {std::make_shared<SendFriendInvitation>(AccountID(cleo)),
       frame("CreateInvitationByAccountID", R"({"acctID":")" + cleo + "\"}"),
       frame("InvitationEntry", invitation(bobID, "Bob", cleo))},
      {std::make_shared<SendFriendInvitation>("x+1234"), frame("CreateInvitation", R"({"username":"x+1234"})"),
       frame("AccountNotFound"), 404},
      {std::make_shared<SendFriendInvitation>("cy@example.org"),
       frame("CreateInvitation", R"({"username":"cy@example.org"})"), frame("Invitations"), 409}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.request);
    EXPECT_EQ(SentBy([&] { CommandExecutor::Get().Execute(each.command); }), each.request);
    // Changes to both lists that concern somebody else, Cy and Eve. They must not pass for the
    // answer, or a command would end too early.
    Say(frame("RosterEntry", person("c", "Cy")));
    Say(frame("InvitationEntry", invitation("e", "Eve", bobID)));
    EXPECT_FALSE(each.command->Completed());
    // Just this frame is the one the command waits for, and now it completes with the status of
    // its case.
    Say(each.answer);
    EXPECT_TRUE(RunUntil([&] { return each.command->Completed(); }));
    EXPECT_EQ(each.command->Status().Code, each.status);
  }
}

TEST_F(PlatformProviderTest, AFriendCommandThatIsInterruptedHasTimedOutWhateverComesLater) {
  Connect();
  const auto command = std::make_shared<SendFriendInvitation>("x");
  // The decorator is a command around the first one, so each has a status of its own. The service
  // doesn't answer, so the limit of 0.1 seconds ends the wait.
  const FailablePtr limited = command | InterruptAfter(0.1);
  Finish(CommandExecutor::Get().Execute(limited));
  // Changes the lists after the interruption. The inner command no longer listens, and its 408
  // stays.
  provider->ClearUserData();
  EXPECT_EQ(limited->Status().Code, CoreErrors::GENERIC_INTERRUPTION);
  EXPECT_EQ(command->Status().Code, 408);
}

TEST_F(PlatformProviderTest, AnInvitationByMailTellsHowItWasAnswered) {
  const auto send = [&](std::string base) { return Run<SendInvitationEmail>(base, "kavon", "ada", "en_US")->Status(); };
  server.Answer("/account/v2/sendinvitationemail", {.status = 204});
  EXPECT_TRUE(send(server.Address("")).Succeeded());
  // The token goes out just as it was read, including the attributes that the client doesn't know.
  EXPECT_EQ(server.Requests().at(0).body,
            R"({"from":)" + bobsTokenText + R"(,"to":"ada","locale":"en_US","client":"kavon"})");

  server.Answer("/account/v2/sendinvitationemail", {.status = 403, .body = "enough"});
  const ErrorInfo refusal = send(server.Address(""));
  // A refusal keeps the HTTP status as its code and the body as its message.
  EXPECT_EQ(fmt::format("{} {}", refusal.Code, refusal.Message), "403 enough");
  // Nobody answers there, so there is no HTTP status and the code is -1.
  EXPECT_EQ(send(deadAddress).Code, -1);
  TakeComplaints();
}

TEST(SocialLists, AreNoLongerThanAScreenCanShow) {
  // The lists work by themselves here, without a provider or a connection. The entries are all
  // blank and alike, and yet they are counted one by one up to the limit; just the one beyond it
  // is cut off.
  PlatformFriends friends;
  friends.UpdateFriends(std::vector<RosterEntry>(MostListed + 1));
  incoming::Invitations sent;
  sent.received.resize(MostListed + 1);
  PlatformInvitations invitations;
  invitations.UpdateInvitations(sent);
  EXPECT_EQ(friends.All().size(), MostListed);
  EXPECT_EQ(invitations.All().size(), MostListed);
}

}  // namespace
}  // namespace client::online
