/*
 * Runs Notifications against a local server that hands out a list under "/get" and takes
 * acknowledgements under "/ack". Keep sets the list to be handed out, Load waits for the first one
 * to arrive, and Listed spells what the user would see as one letter for each notification. Others
 * are pushed through SessionProvider and have to merge with the polled list. Many tests compare
 * the exact sequence of requests, so they depend on when the regular poll comes.
 */
#include "client/online/platform_client_test.h"
#include "client/online/session/session_provider.h"
#include "client/online/social/lobby_chat.h"
#include "client/online/web/platform_notifications.h"

namespace client::online {
namespace {

// In these tests, a notification is named by the first letter of its id.
NotificationID idOf(char letter) { return NotificationID(letter + std::string("0000000-0000-0000-0000-000000000000")); }

// The payload is a serialized lobby chat, so that Payload() has something it can read.
NotificationPtr notice(char letter) {
  return std::make_shared<Notification>(idOf(letter), NotificationTypes::Normal, JSON::ToJSON(GetLobbyChat()));
}

class NotificationsTest : public PlatformClientTest {
 protected:
  NotificationsTest() {
    SignIn();
    server.Answer("/ack", TestAnswer{});
    Ask(server.Address("/"));
  }

  // A notification for which the predicate holds is acknowledged without the user and isn't
  // listed.
  void Ask(const std::string& address, INotificationsSource::Predicate autoAcknowledge = {}) {
    notifications.SetSource(std::make_unique<PlatformNotificationsSource>(address, "kavon", autoAcknowledge));
  }

  void Keep(std::string_view letters) {
    std::vector<NotificationPtr> list;
    for (const char letter : letters) list.push_back(notice(letter));
    server.Answer("/get", {.body = JSON::ToJSON(list)});
  }
  void Load() {
    notifications.Request();
    // A failure here only leaves Load; the calling test goes on.
    ASSERT_TRUE(RunUntil([&] { return notifications.Initialized(); }));
  }
  std::string Listed() const {
    std::string letters;
    for (const NotificationPtr& each : notifications.All()) letters += each->NotificationID.ToString()[0];
    return letters;
  }

  // Members are initialized before the constructor's body runs, so both services are there when it
  // calls Ask.
  SessionProvider& hub = services->Add<SessionProvider>();
  Notifications& notifications = services->Add<Notifications>();
  const std::string poll = "GET /get?client=kavon";
};

TEST_F(NotificationsTest, EachIsListedOnceAndNotAgainAfterItIsAcknowledged) {
  // Before the first list has come, asking for it is an error and not an empty answer.
  EXPECT_THROW(notifications.All(), std::logic_error);
  Keep("ab");
  // Load requests once more, yet the two calls lead to a single poll.
  notifications.Request();
  Load();
  EXPECT_EQ(Listed(), "ab");
  EXPECT_THAT(server.Requests().at(0).headers.Find("kvl_platform_token"), testing::Pointee(bobsTokenText));
  const std::uint64_t first = notifications.Version();

  Keep("abc");
  // A request doesn't hurry the next poll once there is a list: after RunFor(9) the server has
  // still been asked only once.
  notifications.Request();
  RunFor(9);
  EXPECT_THAT(Requests(), ElementsAre(poll));
  ASSERT_TRUE(RunUntil([&] { return notifications.Version() != first; }));
  EXPECT_EQ(Listed(), "abc");

  const NotificationPtr a = notifications.All()[0];
  EXPECT_TRUE(notifications.Acknowledge(a));
  EXPECT_FALSE(notifications.Acknowledge(a));
  // One step is for the list that brought c and one for the acknowledgement. Acknowledging a
  // second time doesn't count.
  EXPECT_EQ(notifications.Version(), first + 2);
  RunFor(15);
  // The server still hands out "abc" in the last poll, but a stays hidden and the version stays as
  // it was.
  EXPECT_THAT(Requests(),
              ElementsAre(poll, poll, "GET /ack?notificationID=" + idOf('a').ToString() + "&client=kavon", poll));
  EXPECT_EQ(Listed(), "bc");
  EXPECT_EQ(notifications.Version(), first + 2);
}

TEST_F(NotificationsTest, OneThatAListLeavesOutComesAgainUnlessItWasAnswered) {
  Keep("ab");
  Load();
  notifications.Acknowledge(notifications.All()[1]);
  const auto nextList = [&](std::string_view letters) {
    Keep(letters);
    // Long enough for one more regular poll.
    RunFor(11);
    return Listed();
  };
  // An empty list removes both. When both are sent again, a returns, but b doesn't, as it was
  // acknowledged.
  EXPECT_EQ(nextList(""), "");
  EXPECT_EQ(nextList("ab"), "a");
}

TEST_F(NotificationsTest, AFirstListThatFailsIsAskedForAgainOnRequestAndByItself) {
  server.Answer("/get", {.status = 500});
  notifications.Request();
  RunFor(4);
  server.Answer("/get", {.body = "<html>"});
  notifications.Request();
  RunFor(4);
  EXPECT_FALSE(notifications.Initialized());
  EXPECT_EQ(TakeComplaints().size(), 2);

  Keep("a");
  // Nobody calls Request here, so the third poll comes by itself.
  EXPECT_TRUE(RunUntil([&] { return notifications.Initialized(); }));
  EXPECT_THAT(Requests(), ElementsAre(poll, poll, poll));
}

TEST_F(NotificationsTest, OneThatCannotBeReadHidesNoOther) {
  // Doubled braces are fmt's escapes. The list holds a number, an entry with a malformed id, an
  // empty object, then a with the broken payload "{" and no type, and last a sound b. An entry
  // with a readable id is listed even if nothing else in it can be read.
  server.Answer("/get",
                {.body = fmt::format(R"([7,{{"notificationID":"x"}},{{}},{{"notificationID":"{}","payload":"{{"}},{}])",
                                     idOf('a').ToString(), JSON::ToJSON(notice('b')))});
  Load();
  ASSERT_EQ(Listed(), "ab");
  EXPECT_FALSE(notifications.All()[0]->Payload() || notifications.All()[0]->NotificationType);
  EXPECT_TRUE(notifications.All()[1]->Payload());
  EXPECT_EQ(TakeComplaints().size(), 3);
}

// The log of a match that is over has some 100 kB.
TEST_F(NotificationsTest, WhoComesBackAfterManyMatchesHearsOfAll) {
  std::vector<NotificationPtr> list;
  for (int ended = 0; ended < 80; ++ended)
    list.push_back(std::make_shared<Notification>(NotificationID::New(), NotificationTypes::Normal,
                                                  JSON::ToJSON(std::string(100'000, 'a'))));
  // 80 payloads of 100,000 characters make an answer of some 8 MB, which has to get through in one
  // piece.
  server.Answer("/get", {.body = JSON::ToJSON(list)});
  Load();
  EXPECT_EQ(notifications.All().size(), 80u);
  TakeComplaints();
}

TEST_F(NotificationsTest, OneMayComeThroughTheHubAndSomeNeedNobodyToAcknowledgeThem) {
  Ask(server.Address("/"), [](const Notification& each) { return each.NotificationID == idOf('b'); });
  Keep("ab");
  // Pushed before the first list arrives, and contained in that list too, so it must be listed
  // once.
  hub.DispatchOfflineMessage(notice('a'));
  Load();
  EXPECT_EQ(Listed(), "a");
  hub.DispatchOfflineMessage(notice('c'));
  hub.DispatchOfflineMessage(notice('a'));
  EXPECT_EQ(Listed(), "ac");
  RunFor(1);
  EXPECT_THAT(Requests(), ElementsAre(poll, "GET /ack?notificationID=" + idOf('b').ToString() + "&client=kavon"));
}

TEST_F(NotificationsTest, NobodyIsAskedWhileNobodyIsSignedInAndTheNextUserSeesOnlyTheirOwn) {
  Keep("a");
  Load();
  accounts->Out();
  RunFor(30);
  EXPECT_THAT(Requests(), ElementsAre(poll));

  Keep("b");
  SignIn(adaID);
  notifications.Request();
  // The former user's notification is gone at once, and All() doesn't throw although the new
  // user's list is still on its way.
  EXPECT_EQ(Listed(), "");
  EXPECT_TRUE(RunUntil([&] { return Listed() == "b"; }, 5));
}

TEST_F(NotificationsTest, WithoutAServiceTheListIsEmptyAtOnce) {
  // Without an address there is nothing to wait for: the list is ready without a single frame
  // having run.
  Ask("");
  notifications.Request();
  EXPECT_EQ(Listed(), "");
  hub.DispatchOfflineMessage(notice('a'));
  notifications.Request();
  EXPECT_EQ(Listed(), "a") << "pushed, and still to be read";
}

}  // namespace
}  // namespace client::online
