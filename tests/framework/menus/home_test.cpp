#include <gmock/gmock.h>

#include "client/online/account/account_provider.h"
#include "foundation/json/json.h"
#include "framework/menus/start/program.h"
#include "runtime/log.h"
#include "support/gameserver/game_server.h"
#include "support/gameserver/service.h"
#include "support/menus/online_test.h"

namespace framework::menus {
namespace {

class Home : public MenusTest {
 protected:
  Home() { program = OwnProgram; }

  void LaunchHome() {
    Launch();
    Await("Home");
  }
};

TEST_F(Home, OpensTheGamesScreensAndIsComeBackTo) {
  LaunchHome();
  Picture("framework-home");
  Click("Dialogs/Home/Look/Buttons/Alone");
  EXPECT_EQ(Screen(), "Local Play");
  Click("Back");
  EXPECT_EQ(Screen(), "Home");
  Click("Dialogs/Home/Look/Buttons/Options");
  EXPECT_EQ(Screen(), "Settings");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Home");
}

class HomeOnline : public OnlineTest {
 protected:
  HomeOnline() {
    program = OwnProgram;
    Configure(gameServer.Configuration());
  }

  // The order matters: the server joins the loop of a program that has already been launched, and
  // does so before the wait for the home screen.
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

  standin::GameServer gameServer{service.accounts};
};

TEST_F(HomeOnline, WhoeverIsSignedInIsAtTheGameServerToo) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  // This signs in with a token directly and skips the form, because only what follows a sign-in is
  // tested here.
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(ada.Token()));
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  LogError("Something is wrong");
  // The matcher is kept apart so that it can be asked again on each turn of the loop: what the
  // server has heard grows while the program runs.
  const auto heard = testing::Contains(testing::HasSubstr("Something is wrong"));
  EXPECT_TRUE(RunUntil([&] { return testing::Matches(heard)(gameServer.Heard()); }));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Something is wrong"));
}

TEST_F(HomeOnline, AGuestSeesWhatTheGameServerTells) {
  standin::TellOfService(gameServer, service);
  LaunchHome();
  Picture("framework-home-signed-out");
  // Joined together, the three texts are empty only if each of them is, so one check covers three
  // labels.
  EXPECT_EQ(Panel("User") + Panel("Message") + Panel("Countdown"), "");
  EXPECT_EQ(Panel("Version"), "Server version stand-in");
  Click("Dialogs/Home/Look/Account/Guest");
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return !Panel("Message").empty(); }));
  EXPECT_THAT(Panel("User"), testing::HasSubstr("Guest+"));
  EXPECT_EQ(Panel("Message Title"), "Market Day");
  // Only the beginning is compared, since the rest of the countdown changes while the test runs.
  EXPECT_THAT(Panel("Countdown"), testing::StartsWith("The server restarts in 0:"));
  EXPECT_TRUE(RunUntil([&] { return Text("Dialogs/Home/Look/Title") == "The Forest Table, Newly Laid"; }));

  // The test never created this account. The program made it by signing in as a guest, so it is
  // looked up by the ID that the program now holds.
  standin::Account& guest = service.accounts.At(AccountProvider::LocalAccountID());
  service.notifications.Add(guest, R"({"name":"GetLobbyChat","value":{}})");
  EXPECT_TRUE(RunUntil([&] { return Panel("Notices") == "You have a notice."; }));
  service.queues.Join("PBMTwoPlayer", guest);
  EXPECT_TRUE(RunUntil([&] { return Panel("Queue") == "A match should be found within 2 minutes."; }));
  Picture("framework-home-guest");
  gameServer.Send(guest, R"({"name":"SystemMessage","value":{"message":"The market closes early."}})");
  EXPECT_EQ(TakeMessage(), "The market closes early.");
}

}  // namespace
}  // namespace framework::menus
