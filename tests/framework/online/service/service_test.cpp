#include "support/gameserver/service.h"

#include "client/online/social/lobby_chat.h"
#include "foundation/localization/localizer.h"
#include "framework/online/service/message_of_the_day.h"
#include "framework/online/service/notices.h"
#include "framework/online/service/switchboard.h"
#include "framework/online/service/text_releases.h"
#include "framework/online/service/timers.h"
#include "framework/online/session_test.h"

namespace framework::online {
namespace {

using namespace std::chrono_literals;

class GameServerServices : public SessionTest {
 protected:
  int Count(const std::string& message) const {
    // The quotes are part of the search, so a message whose longer name merely contains this one
    // doesn't count. A message counts once, however often the name occurs in it.
    return static_cast<int>(std::ranges::count_if(
        peer.Heard(), [&](const std::string& heard) { return heard.find('"' + message + '"') != heard.npos; }));
  }
};

TEST_F(GameServerServices, TheMessageOfTheDayIsAskedForOnceInEachSession) {
  auto& motd = object.Add<DroskMotd>();
  motd.Request();
  RunFor(0.1);
  EXPECT_FALSE(motd.Initialized());
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return motd.Initialized(); }));
  EXPECT_EQ(motd.Title(), "Market Day");
  motd.Request();
  RunFor(0.1);
  // The request made before the sign-in and the one repeated after the answer put a single GetMotd
  // on the line between them.
  EXPECT_EQ(Count("GetMotd"), 1);

  accounts->Out();
  ASSERT_TRUE(RunUntil([&] { return !motd.Initialized(); }));
  EXPECT_EQ(motd.Title() + motd.Body(), "");
  // Has to be set before the second sign-in, so that the new session finds no message. Initialized
  // then means that an answer came, even though the title stays empty.
  peer.hasMessageOfTheDay = false;
  SignInAsAda();
  motd.Request();
  EXPECT_TRUE(RunUntil([&] { return motd.Initialized(); }));
  EXPECT_EQ(motd.Title(), "");
}

TEST_F(GameServerServices, NotificationsComeAndAreAcknowledgedThroughTheSession) {
  standin::TellOfService(peer, service);
  const std::string payload = JSON::ToJSON(GetLobbyChat());
  service.notifications.Add(ada, payload);
  service.notifications.Add(ada, payload, "AutoAcknowledge");
  service.notifications.Add(ada, "newer", "Whispered");
  auto& notifications = services->Add<Notifications>();
  notifications.SetSource(std::make_unique<DroskNotificationsSource>(
      *hub, [](const Notification& each) { return each.NotificationType == NotificationTypes::AutoAcknowledge; }));
  const Subscription listening = hub->AddListener<GetLobbyChat>(Note("heard"));
  // 99 stands for a list that isn't there yet. It equals none of the counts awaited below, so an
  // uninitialized service can't end a wait too early.
  const auto listed = [&] { return notifications.Initialized() ? notifications.All().size() : 99; };
  const auto kept = [&] { return service.notifications.Pending(ada).size(); };

  notifications.Request();
  SignInAsAda();
  // Three were added. The AutoAcknowledge one meets the predicate and leaves both lists; the one
  // of the unknown type "Whispered" is complained of and not listed, but the service keeps it.
  // That makes one listed and two kept.
  ASSERT_TRUE(RunUntil([&] { return listed() == 1 && kept() == 2; }));
  EXPECT_THAT(TakeNotes(), ElementsAre("heard"));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("No member of NotificationTypes has this name")));
  service.notifications.Withdraw(ada, "newer");
  service.notifications.Add(ada, payload);
  service.notifications.Add(ada, payload);
  ASSERT_TRUE(RunUntil([&] { return listed() == 3; }));
  notifications.Acknowledge(notifications.All()[1]);
  ASSERT_TRUE(RunUntil([&] { return kept() == 2; }));

  // The next session brings the other notifications again.
  peer.HangUp(/*forget=*/true);
  ASSERT_TRUE(RunUntil([&] { return !notifications.Initialized(); }));
  TakeComplaints();
  ASSERT_TRUE(RunUntil([&] { return listed() == 2; }, 40));
  notifications.AcknowledgeAll();
  EXPECT_TRUE(RunUntil([&] { return kept() == 0; }));
}

TEST_F(GameServerServices, NewerTextsShowAtOnceAndAreNotSentTwice) {
  // The localizer is reached through static calls and outlives a test, so it is reset here and
  // again at the end to keep these texts out of other tests.
  L::SetLocalizer(nullptr);
  L::Localizer().SetPairs({{"framework.home.title", "Old"}});
  auto& texts = object.Add<LocalizationProvider>();
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return texts.Initialized(); }));
  EXPECT_EQ(L::LT("framework.home.title"), "The Forest Table, Newly Laid");

  // Replaces the served text locally. If the second session sent the texts again, the served title
  // would come back, so "Newest" surviving shows that they weren't.
  L::Localizer().SetPairs({{"framework.home.title", "Newest"}});
  accounts->Out();
  ASSERT_TRUE(RunUntil([&] { return !texts.Initialized(); }));
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return texts.Initialized(); }));
  EXPECT_EQ(L::LT("framework.home.title"), "Newest");
  L::SetLocalizer(nullptr);
}

TEST(TimerTest, StandsWhereItsRateHasBroughtItAndPausesWithoutLosingTime) {
  const auto at = [](std::int64_t seconds) { return DroskTime(std::chrono::seconds(seconds)); };
  const SerializableTimerEvent half{30'000, "Half"};
  // The rate is in milliseconds per second. At second 110, ten seconds after LastModified, 60 - 10
  // = 50 s are left and the event at 30 s is 20 s away. At second 131 only 29 s are left, so the
  // event has passed and there is no time until it.
  Timer timer({.ChangeRate = -1000, .InitialDuration = 60'000, .LastModified = 100'000, .Events = {half}});
  EXPECT_EQ(timer.ValueAt(at(110)), 50s);
  EXPECT_EQ(timer.TimeUntil(half, at(110)), 20s);
  EXPECT_FALSE(timer.TimeUntil(half, at(131)));
  timer.SetRate(0, at(110));
  EXPECT_FALSE(timer.Running() || timer.TimeUntil(half, at(110)));
  // The pause held the value at 50 s from second 110 to 120. With 5 s added and ten seconds at
  // half speed it stands at 55 - 5 = 50 s, and the 20 s down to the event take 40 s.
  timer.SetRate(-500, at(120));
  timer.AddDuration(5000);
  EXPECT_EQ(timer.ValueAt(at(130)), 50s);
  EXPECT_EQ(timer.TimeUntil(half, at(130)), 40s);
}

TEST_F(GameServerServices, TimersRunByTheServersClockUntilTheSessionEnds) {
  auto& timers = object.Add<Timers>();
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return timers.Next().has_value(); }));
  EXPECT_EQ(timers.Next()->Name, "The server restarts in");
  const auto remaining = [&] { return timers.Next() ? timers.Next()->RemainingTime : 0s; };
  EXPECT_LE(remaining(), 3600s);
  peer.restart->Postpone(7'200'000);
  EXPECT_TRUE(RunUntil([&] { return remaining() > 7100s; }));
  peer.restart->Plan("Sooner", 3'600'000);
  EXPECT_TRUE(RunUntil([&] { return timers.Next()->Name == "Sooner"; }));
  peer.restart->Hold(true);
  EXPECT_TRUE(RunUntil([&] { return !timers.Next(); }));
  peer.restart->Hold(false);
  EXPECT_TRUE(RunUntil([&] { return timers.Next().has_value(); }));
  peer.restart->Happen();
  // The name has to be checked too: "Sooner" itself has between 0 and 3600 s left, so the range
  // alone would hold before the restart has happened.
  EXPECT_TRUE(RunUntil([&] { return remaining() > 0s && remaining() <= 3600s && timers.Next()->Name != "Sooner"; }));
  peer.restart->CallOff();
  EXPECT_TRUE(RunUntil([&] { return timers.All().empty(); }));
}

TEST_F(GameServerServices, AServerCannotHaveTheClientKeepWithoutEnd) {
  auto& features = object.Add<FeatureSwitchboard>();
  features.Request();
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return features.Initialized(); }));
  AllFeatureStatuses_v2 flood;
  // These are 10,001 different names, the last being "feature 10000", which no longer fits. The
  // entry added after them repeats a kept name in other letter case.
  for (int i = 0; i < 10'001; ++i) flood.open.push_back({.featureName = "feature " + std::to_string(i)});
  flood.open.push_back({.featureName = "Feature 1"});
  peer.Send(ada, JSON::ToJSON<ObjectPtr>(std::make_shared<AllFeatureStatuses_v2>(flood)));
  // Waiting for a kept name first makes sure that the flood has been taken in; otherwise the
  // absence of the last name would prove nothing.
  EXPECT_TRUE(RunUntil([&] { return features.GetStatus("feature 1"); }));
  EXPECT_FALSE(features.GetStatus("feature 10000"));
}

}  // namespace
}  // namespace framework::online
