/*
 * Takes one player, Bob, from registration and login through friendship, a notification, a
 * scoreboard and a password change to logout, against a test service on an encrypted connection.
 * The steps build on each other: the account looked up after login is the one that Ada invites,
 * the notice is addressed to and the logout takes offline. The log and then the files on disk go
 * into a single string, which must hold neither a password nor the signature from login.
 */
#include <filesystem>

#include "client/online/account/password_requests.h"
#include "client/online/account/registration.h"
#include "client/online/platform_client_test.h"
#include "client/online/social/friend_commands.h"
#include "client/online/web/platform_notifications.h"
#include "client/online/web/scoreboard.h"
#include "client/online/web/scoreboard_events.h"
#include "platform/storage/files.h"
#include "support/service/service.h"

namespace client::online {
namespace {

using PlatformSessionTest = PlatformClientTest;

TEST_F(PlatformSessionTest, AWholeSessionGoesThroughAndLeavesNoSecretInTheLogOrOnTheDisk) {
  std::string traces;
  // Listening starts before the service exists, so the log of registration and login is in the
  // string too.
  const Subscription logging = ListenToLog([&](const LogEntry& entry) { traces += entry.Text; });
  standin::Service service({.encrypted = true});
  service.JoinLoop();
  const std::string base = service.network.Address("");
  const standin::Account& ada = service.accounts.Add("Ada");
  const auto succeeds = [](const FailablePtr& command) {
    return command->Completed() && command->Status().Succeeded();
  };

  ASSERT_TRUE(succeeds(Run<RegisterNewPlatformAccount>(
      RegistrationRequest{base, "", "bob@example.org", "First5ecret", "Bob"}, Locale::en_US, true)));
  ASSERT_TRUE(succeeds(Run<AuthenticatePlatformNoSession>(base + "/account/v2/userpassauth",
                                                          Credentials{"bob@example.org", "First5ecret"})));
  const standin::Account& bob = service.accounts.At("bob@example.org");
  // A copy, so the search at the end is for the value after login even if the account's own field
  // changes later.
  const std::string signature = bob.signature;

  Run<ConnectPlatformSocket>(service.network.SocketAddress("/social/Kavon"), "kavon");
  ASSERT_TRUE(RunUntil([&] { return provider->MaxRosterLimit() > 0; }));
  // An unknown name ends this command with 404 and does not keep the next invitation from
  // succeeding.
  EXPECT_EQ(Run<SendFriendInvitation>("Nobody+0000")->Status().Code, 404);
  EXPECT_TRUE(succeeds(Run<SendFriendInvitation>(ada.Name())));
  EXPECT_TRUE(succeeds(Run<RemoveFriend>(ada.id)));
  EXPECT_FALSE(service.social.HasInvited(bob, ada));

  service.social.Invite(ada, bob);
  ASSERT_TRUE(RunUntil([&] { return !provider->Invitations.ReceivedInvitations().empty(); }));
  EXPECT_TRUE(succeeds(Run<AcceptFriendInvitation>(ada.id)));
  const auto visit = service.Visit(standin::Line::Platform, ada);
  ASSERT_TRUE(RunUntil([&] { return provider->Friends.OnlineFriends() == 1; }));
  EXPECT_EQ(provider->Friends.All().at(0)->ScreenName(), "Ada");

  Notifications& notifications = services->Add<Notifications>();
  notifications.SetSource(
      std::make_unique<PlatformNotificationsSource>(service.network.Address("/notifications/v1/"), "kavon"));
  const NotificationID notice(service.notifications.Add(bob, R"({"name":"GetLobbyChat","value":{}})"));
  notifications.Request();
  ASSERT_TRUE(RunUntil([&] { return notifications.Initialized(); }));
  EXPECT_EQ(notifications.All().at(0)->NotificationID, notice);
  EXPECT_TRUE(notifications.Acknowledge(notifications.All()[0]));
  // A true result from Acknowledge does not yet show that the service has heard of it, so the test
  // waits for its list to empty.
  EXPECT_TRUE(RunUntil([&] { return service.notifications.Pending(bob).empty(); }));

  Run<RecordScoreboardEvent>("install", 100, bob.id, base, "kavon", true);
  const auto table = Run<FetchScoreboard>(ScoreboardQuery{.url = base, .client = "kavon", .number = 5});
  ASSERT_TRUE(succeeds(table));
  EXPECT_EQ(table->Scoreboard()->scores.at(0).score, 100);

  Run<ChangePassword>(base, "First5ecret", Credentials{bob.email, "Second5ecret"});
  EXPECT_EQ(bob.password, "Second5ecret");

  for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (file.is_regular_file()) traces += files::Read(file.path());
  // Without these two expected phrases an empty string would pass the next check.
  EXPECT_THAT(traces, testing::AllOf(HasSubstr("token response code"), HasSubstr("Scoreboard#")));
  // First5ecret and Second5ecret share the ending 5ecret, so one search finds either.
  EXPECT_THAT(traces, testing::Not(testing::AnyOf(HasSubstr("5ecret"), HasSubstr(signature))));

  accounts->Out();
  // The complaints are read after the service has seen Bob leave, so those made during logout
  // count too.
  EXPECT_TRUE(RunUntil([&] { return !service.social.IsOnline(bob); }));
  EXPECT_THAT(service.network.TakeComplaints(), IsEmpty());
}

}  // namespace
}  // namespace client::online
