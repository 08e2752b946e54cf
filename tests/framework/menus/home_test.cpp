#include <gmock/gmock.h>

#include "framework/menus/start/program.h"
#include "support/menus/menus_test.h"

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

}  // namespace
}  // namespace framework::menus
