/*
 * Checks how notifications are fetched, listed, acknowledged and dropped, from a polled web
 * service and from a live session. Notifications holds the list and a version that goes up when it
 * changes, while a source set by SetSource brings the entries and passes acknowledgements on. The
 * list can't be read until the first answer has come, which Load waits for. Tests let simulated
 * time pass and then compare the letters listed with the requests the server received. Two last
 * tests cover device notifications and the alert queue by themselves.
 */
#include "client/online/notifications/notifications.h"

#include "client/online/notifications/alert_queue.h"
#include "client/online/notifications/drosk_notifications_source.h"
#include "client/online/notifications/game_notification.h"
#include "client/online/notifications/platform_notifications_source.h"
#include "client/online/platform_client_test.h"
#include "client/online/session/session_provider.h"
#include "client/online/social/lobby_chat.h"

namespace client::online {
namespace {

// Notifications go by a letter here, which is the first of their id.
NotificationID idOf(char letter) { return NotificationID(letter + std::string("0000000-0000-0000-0000-000000000000")); }

NotificationPtr notice(char letter) {
  return std::make_shared<Notification>(idOf(letter), NotificationTypes::Normal, JSON::ToJSON(GetLobbyChat()));
}

class NotificationsTest : public PlatformClientTest {
 protected:
  // The notifications member has its initializer, which runs before this body, so the source can
  // be set here.
  NotificationsTest() {
    SignIn();
    server.Answer("/ack", TestAnswer{});
    server.Answer("/ackAll", TestAnswer{});
    notifications.SetSource(std::make_unique<PlatformNotificationsSource>(server.Address("/"), "kavon"));
  }

  void Keep(std::string_view letters) {
    std::vector<NotificationPtr> list;
    for (const char letter : letters) list.push_back(notice(letter));
    server.Answer("/get", {.body = JSON::ToJSON(list)});
  }
  void Load() {
    notifications.Request();
    // A failed ASSERT leaves this helper but not the test that called it, which then runs on.
    ASSERT_TRUE(RunUntil([&] { return notifications.Initialized(); }));
  }
  // Shortens the list to the first letter of each id, in list order, and throws like All() while
  // there is no list yet.
  std::string Listed() const {
    std::string letters;
    for (const NotificationPtr& each : notifications.All()) letters += each->NotificationID.ToString()[0];
    return letters;
  }

  Notifications& notifications = services->Add<Notifications>();
  const std::string poll = "GET /get?client=kavon";
};

TEST_F(NotificationsTest, EachIsListedOnceAndNotAgainAfterItIsAcknowledged) {
  EXPECT_THROW(notifications.All(), std::logic_error);
  Keep("ab");
  notifications.Request();
  Load();
  EXPECT_EQ(Listed(), "ab");
  EXPECT_THAT(server.Requests().at(0).headers.Find("kvl_platform_token"), testing::Pointee(bobsTokenText));
  const std::uint64_t first = notifications.Version();

  Keep("abc");
  notifications.Request();
  RunFor(9);
  // Three calls of Request() have led to one poll: they join one under way, and a loaded list is
  // not fetched again before its time.
  EXPECT_THAT(Requests(), ElementsAre(poll));
  ASSERT_TRUE(RunUntil([&] { return notifications.Version() != first; }));
  EXPECT_EQ(Listed(), "abc");

  EXPECT_TRUE(notifications.Acknowledge(idOf('a')));
  EXPECT_FALSE(notifications.Acknowledge(idOf('a')));
  // One step for the list that brought c and one for acknowledging a; the repeated acknowledgement
  // changes nothing.
  EXPECT_EQ(notifications.Version(), first + 2);
  RunFor(15);
  EXPECT_THAT(Requests(),
              ElementsAre(poll, poll, "GET /ack?notificationID=" + idOf('a').ToString() + "&client=kavon", poll));
  // The server still sends a, but an acknowledged one isn't listed again, and the poll that
  // brought nothing new leaves the version as it was.
  EXPECT_EQ(Listed(), "bc");
  EXPECT_EQ(notifications.Version(), first + 2);
}

TEST_F(NotificationsTest, APayloadIsFoundByItsClassAndAcknowledgedByItsIdentity) {
  Keep("abc");
  Load();
  EXPECT_FALSE(notifications.TryGet<AddLobbyChat>());
  // A new object of the same class doesn't count as the payload; the very object from the list is
  // needed, as in the next line.
  EXPECT_FALSE(notifications.Acknowledge(GetLobbyChat()));
  EXPECT_TRUE(notifications.Acknowledge(*notifications.TryGet<GetLobbyChat>()->Payload()));
  EXPECT_EQ(Listed(), "bc");
  notifications.AcknowledgeAll();
  notifications.AcknowledgeAll();
  RunFor(5);
  EXPECT_EQ(Listed(), "");
  // The second AcknowledgeAll finds nothing to acknowledge and sends no request.
  EXPECT_THAT(Requests(), testing::UnorderedElementsAre(poll, HasSubstr("/ack?"), "GET /ackAll"));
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
  // Nobody calls Request() here, so the third poll is the client's own retry.
  EXPECT_TRUE(RunUntil([&] { return notifications.Initialized(); }));
  EXPECT_THAT(Requests(), ElementsAre(poll, poll, poll));
}

TEST_F(NotificationsTest, OneThatCannotBeReadHidesNoOther) {
  // Of five entries, three are dropped: a number, one with an unreadable id and one without any.
  // The entry for a stays, though its payload is broken and its type missing, and b is whole.
  server.Answer("/get",
                {.body = fmt::format(R"([7,{{"notificationID":"x"}},{{}},{{"notificationID":"{}","payload":"{{"}},{}])",
                                     idOf('a').ToString(), JSON::ToJSON(notice('b')))});
  Load();
  ASSERT_EQ(Listed(), "ab");
  EXPECT_FALSE(notifications.All()[0]->Payload() || notifications.All()[0]->NotificationType);
  EXPECT_TRUE(notifications.All()[1]->Payload());
  EXPECT_EQ(TakeComplaints().size(), 3);
}

TEST_F(NotificationsTest, NobodyIsAskedWhileNobodyIsSignedInAndTheNextUserSeesOnlyTheirOwn) {
  Keep("a");
  Load();
  PlatformProvider::ClearToken();
  RunFor(30);
  EXPECT_THAT(Requests(), ElementsAre(poll));

  Keep("b");
  SignIn(adaID);
  notifications.Request();
  // The list is already readable but empty, so Ada doesn't see the entry that was fetched for Bob.
  EXPECT_EQ(Listed(), "");
  EXPECT_TRUE(RunUntil([&] { return Listed() == "b"; }, 5));
}

TEST_F(NotificationsTest, WithoutAServiceTheListIsEmptyAtOnce) {
  notifications.SetSource(std::make_unique<PlatformNotificationsSource>("", "kavon"));
  notifications.Request();
  // All() throws before a first list, so reading it without letting time pass shows that the list
  // is ready.
  EXPECT_EQ(Listed(), "");
}

TEST_F(NotificationsTest, ThoseOfASessionComeOneByOneAndEndWithIt) {
  struct Hub final : SessionProvider {
    void Write(ObjectPtr message) override { written.push_back(JSON::ToJSON(Value(message))); }
    std::vector<std::string> written;
  };
  Hub& hub = services->Add<Hub>();
  notifications.SetSource(std::make_unique<DroskNotificationsSource>(
      hub, [](const Notification& each) { return each.NotificationID == idOf('f'); }));
  const auto list = std::make_shared<NotificationsRequested>();
  list->notificationList = {notice('a'), notice('f')};

  notifications.Request();
  notifications.Request();
  // The first message, e, comes before the list and is dropped. The list then brings a and f, b is
  // added, and the second a is already there, which leaves "ab".
  for (const ObjectPtr& message : std::vector<ObjectPtr>{notice('e'), list, notice('b'), notice('a')})
    hub.DispatchOfflineMessage(message, /*sanitize=*/true);
  EXPECT_EQ(Listed(), "ab");
  notifications.AcknowledgeAll();
  EXPECT_THAT(hub.written, ElementsAre(HasSubstr("GetNotifications"), HasSubstr(idOf('f').ToString()),
                                       HasSubstr("AcknowledgeAllNotifications")));

  hub.DispatchOfflineMessage(std::make_shared<SessionProvider::Disconnected>());
  EXPECT_FALSE(notifications.Initialized());
  hub.DispatchOfflineMessage(list);
  // All were acknowledged before the session ended, but that memory ends with it, so a is listed
  // again.
  EXPECT_EQ(Listed(), "a");
}

TEST_F(NotificationsTest, OneOnTheDeviceIsConsumedOnceAndActivatedOnce) {
  GameNotification shown(Guid(), "Title", "Text", NotificationBehavior::Normal);
  // The subscriptions are kept in the array so that both stay alive through the two rounds.
  const Subscription listening[] = {AddListener<GameNotification::ConsumeEvent>(shown, Note("consumed")),
                                    AddListener<GameNotification::ActivateEvent>(shown, Note("activated"))};
  for (int times = 0; times < 2; ++times) {
    shown.Consume();
    shown.Activate();
  }
  EXPECT_THAT(notes, ElementsAre("consumed", "activated"));
}

TEST_F(NotificationsTest, AlertsLeaveInTheOrderInWhichTheyCame) {
  AlertQueue& alerts = services->Add<AlertQueue>();
  alerts.Enqueue({LocalizableText("first")});
  alerts.Enqueue({LocalizableText("second")});
  const std::uint64_t version = alerts.Version();
  EXPECT_EQ(alerts.Dequeue().Message.id, "first");
  EXPECT_GT(alerts.Version(), version);
  EXPECT_EQ(alerts.Dequeue().Message.id, "second");
  // An empty queue throws rather than giving an empty alert.
  EXPECT_THROW(alerts.Dequeue(), std::out_of_range);
}

}  // namespace
}  // namespace client::online
