#pragma once

#include <string>

#include "framework/menus/start/program.h"
#include "support/menus/menus_test.h"

namespace framework::menus {

// The program from its real start, used as a person uses it.
class HomeTest : public MenusTest {
 protected:
  HomeTest() { program = OwnProgram; }

  // Starts the program, and waits for its home screen.
  void LaunchHome() {
    Launch();
    Await("Home");
  }
  // Returns the path of a dialog's button, from the home screen on.
  static std::string Button(const std::string& dialog, const std::string& name) {
    return "Dialogs/" + dialog + "/Look/Buttons/" + name;
  }
};

}  // namespace framework::menus
