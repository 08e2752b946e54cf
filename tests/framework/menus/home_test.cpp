#include <gmock/gmock.h>

#include "client/online/account/account_provider.h"
#include "foundation/json/json.h"
#include "framework/menus/start/program.h"
#include "runtime/log.h"
#include "support/gameserver/game_server.h"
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

  standin::GameServer gameServer{service.accounts};
};

TEST_F(HomeOnline, WhoeverIsSignedInIsAtTheGameServerToo) {
  const standin::Account& ada = service.accounts.Add("Ada");
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(ada.Token()));
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  LogError("Something is wrong");
  EXPECT_TRUE(RunUntil([&] { return !gameServer.Heard().empty(); }));
  EXPECT_THAT(gameServer.Heard(), testing::ElementsAre(testing::HasSubstr("Something is wrong")));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Something is wrong"));
}

}  // namespace
}  // namespace framework::menus
