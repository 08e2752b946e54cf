#include <gmock/gmock.h>

#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/menus/dialogs/notices.h"
#include "framework/menus/home_fixture.h"
#include "framework/menus/start/program.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "runtime/log.h"
#include "runtime/object_path.h"
#include "support/gameserver/game_server.h"
#include "support/gameserver/service.h"
#include "support/menus/online_test.h"

namespace framework::menus {
namespace {

class Home : public HomeTest {};

TEST_F(Home, OpensTheGamesScreensAndIsComeBackTo) {
  LaunchHome();
  Picture("framework-home");
  Click(Button("Home", "Options"));
  Picture("framework-options");
  Click(Button("Options", "Settings"));
  EXPECT_EQ(Screen(), "Settings");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Home");
  Stroke(Key::Escape);
  Click(Button("Home", "Alone"));
  Picture("framework-alone");
  Click(Button("Alone", "Lessons"));
  EXPECT_EQ(Screen(), "Lessons");
  Click("Back");
  EXPECT_EQ(Screen(), "Home");
  Click(Button("Alone", "Back"));
}

TEST_F(Home, AMatchAgainstComputersIsAFewClicksAwayAndGoesOnLater) {
  const std::string answers = "Messages/Answers/Look/Panel/Buttons/";
  const auto isAsked = [] {
    const auto* selection = Finder::TryFind<match::Selection>();
    return selection && selection->CurrentChoice();
  };
  const auto askForAMatch = [this] {
    Click(Button("Home", "Alone"));
    Click(Button("Alone", "Computer"));
  };
  LaunchHome();
  askForAMatch();
  Picture("framework-answers");
  Click(answers + "Cancel");
  Click(Button("Alone", "Computer"));
  Aim(answers + "Answers/1");
  ASSERT_TRUE(RunUntil(isAsked, 600));
  EXPECT_EQ(MatchEntities().AllPlayers().size(), 3);
  ClickTheCog();
  Aim("Panel/Buttons/Save");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Home"; }));
  Settle();

  Picture("framework-wayback");
  askForAMatch();
  Picture("framework-continue");
  Click(answers + "Cancel");
  Click(Button("Alone", "Back"));
  Aim(Button("Home", "Way Back"));
  EXPECT_TRUE(RunUntil(isAsked, 600));
}

class HomeOnline : public OnlineTest {
 protected:
  HomeOnline() {
    program = OwnProgram;
    Configure(gameServer.Configuration());
  }

  void LaunchHome() {
    Launch();
    gameServer.JoinLoop();
    Await("Home");
  }
  // What a label of the panel says: nothing while it is hidden.
  std::string Panel(const std::string& name) {
    const SceneObject& label = At("Dialogs/Home/Look/Account/" + name);
    return label.ActiveInHierarchy() ? Text("Dialogs/Home/Look/Account/" + name) : "";
  }

  const std::string Server = "Dialogs/Rankings/Look/Buttons/Server";
  standin::GameServer gameServer{service.accounts};
};

TEST_F(HomeOnline, WhoeverIsSignedInIsAtTheGameServerToo) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(ada.Token()));
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  LogError("Something is wrong");
  const auto heard = testing::Contains(testing::HasSubstr("Something is wrong"));
  EXPECT_TRUE(RunUntil([&] { return testing::Matches(heard)(gameServer.Heard()); }));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Something is wrong"));
}

TEST_F(HomeOnline, AGuestSeesWhatTheGameServerTells) {
  standin::TellOfService(gameServer, service);
  LaunchHome();
  Picture("framework-home-signed-out");
  EXPECT_EQ(Panel("User") + Panel("Message") + Panel("Countdown"), "");
  EXPECT_EQ(Panel("Version"), "Server version stand-in");
  Click("Dialogs/Home/Look/Account/Guest");
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return !Panel("Message").empty(); }));
  EXPECT_THAT(Panel("User"), testing::HasSubstr("Guest+"));
  EXPECT_EQ(Panel("Message Title"), "Market Day");
  EXPECT_THAT(Panel("Countdown"), testing::StartsWith("The server restarts in 0:"));
  EXPECT_TRUE(RunUntil([&] { return Text("Dialogs/Home/Look/Title") == "The Forest Table, Newly Laid"; }));

  standin::Account& guest = service.accounts.At(AccountProvider::LocalAccountID());
  service.notifications.Add(guest, R"({"name":"GetLobbyChat","value":{}})");
  EXPECT_TRUE(RunUntil([&] { return Panel("Notices") == "You have a notice."; }));
  service.queues.Join("PBMTwoPlayer", guest);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::Top() == Finder::TryFind<QueuePopup>(); }));
  Click("Messages/Queue/Look/Panel/Buttons/OK");
  EXPECT_TRUE(RunUntil([&] { return Panel("Queue") == "A match should be found within 2 minutes."; }));
  Picture("framework-home-guest");
  gameServer.Send(guest, R"({"name":"SystemMessage","value":{"message":"The market closes early."}})");
  EXPECT_EQ(TakeMessage(), "The market closes early.");
  gameServer.Send(guest, R"({"name":"UpgradeClient","value":{"reason":{"id":"Too old"}}})");
  EXPECT_TRUE(RunUntil([&] { return DialogRenderer::Top() == Finder::TryFind<UpgradeDialog>(); }));
}

TEST_F(HomeOnline, TheGameServersRankingsShowTheUserAmongOthers) {
  const standin::Account &ada = service.accounts.Add("Ada"), &bob = service.accounts.Add("Bob");
  service.social.Befriend(ada, bob);
  LaunchHome();
  Click("Dialogs/Home/Look/Tools/Rankings");
  Picture("framework-rankings");
  EXPECT_FALSE(At(Server).Find<platform::Button>()->Interactable());
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(ada.Token()));
  PlatformProvider::Find().Connect(Prefs().SocialService.Get() + "Kavon", "kavon");
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) && !PlatformProvider::Find().Friends.All().empty(); }));
  Settle();

  const std::string everybody = "Dialogs/Board/Look/Everybody/Viewport/Content";
  const auto rows = [&](const std::string& list) {
    std::vector<std::string> texts;
    for (const auto& row : At(list).Children())
      texts.push_back(FindChild(*row, "Rank")->Find<Label>()->Text() + ' ' +
                      FindChild(*row, "Name")->Find<Label>()->Text() + ' ' +
                      FindChild(*row, "Score")->Find<Label>()->Text());
    return texts;
  };
  Click(Server);
  ASSERT_TRUE(RunUntil([&] { return At("Dialogs/Board/Look").ActiveInHierarchy(); }));
  Settle();
  Picture("framework-rankings-server");
  EXPECT_THAT(rows(everybody), testing::AllOf(testing::SizeIs(21), testing::Contains("25 " + ada.Name() + " 1537.5")));
  EXPECT_THAT(rows("Dialogs/Board/Look/Friends/Viewport/Content"),
              testing::ElementsAre("25 " + ada.Name() + " 1537.5", "26 " + bob.Name() + " 1527"));
}

TEST_F(HomeOnline, SwitchesFollowTheAccountAndTurnBackWhenTheServerRefuses) {
  const standin::Account& ada = service.accounts.Add("Ada");
  const std::string page = "Dialogs/Options/Look/Account/", motd = page + "Switches/Message of the Day";
  const auto isOn = [&] { return At(motd).Find<Toggle>()->IsOn(); };
  const auto openOptions = [&](bool signedIn) {
    LaunchHome();
    if (signedIn) AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(ada.Token()));
    ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) == signedIn; }));
    Click("Dialogs/Home/Look/Buttons/Options");
  };
  openOptions(/*signedIn=*/false);
  EXPECT_FALSE(At(motd).Find<Toggle>()->Interactable());
  EXPECT_THAT(Tooltip(motd), testing::StartsWith("Sign in first."));
  EXPECT_THAT(Text(page + "Achievements/Empty"), testing::StartsWith("Sign in"));

  openOptions(/*signedIn=*/true);
  ASSERT_TRUE(RunUntil([&] { return At(page + "Achievements/Viewport/Content/Rows").Children().size() == 2; }));
  Picture("framework-options-signed-in");
  ASSERT_TRUE(isOn());
  Click(motd);
  EXPECT_TRUE(RunUntil([&] { return !gameServer.Heard().empty(); }));

  openOptions(/*signedIn=*/true);
  EXPECT_TRUE(RunUntil([&] { return !isOn(); }));
  gameServer.On("SetAccountSettings", [](const standin::Account& account, const auto&) {
    return std::vector{R"({"name":"AccountPropertiesUpdated","value":{"accountID":")" + account.id +
                       R"(","attributes":[]}})"};
  });
  Aim(motd);
  EXPECT_THAT(TakeMessage(), testing::HasSubstr("didn't keep that change"));
  EXPECT_FALSE(isOn());
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Could not save AccountSettings."));
}

}  // namespace
}  // namespace framework::menus
