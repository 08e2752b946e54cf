#pragma once

#include <string>

#include "support/menus/menus_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// Plays a lesson or a challenge from the real start of the program, through its menu, to the results. The scripted
// player takes the computer's advice and gets the first-time hints.
class ScenarioTest : public MenusTest {
 protected:
  struct Plan {
    std::string scenario;
    int seed = 1;
    // Each time after this many questions, the player saves and leaves, restarts the program, and continues. 0 means
    // without breaks.
    int sitting = 0;
    // After this many breaks, the player stays to the end.
    int breaks = 4;
    bool quickBattle = false;
  };

  // Returns whether the results name the person as a winner. The player follows the computer's advice, which ignores
  // the goals of a lesson, so a match can drag on. Then the player resigns. Fails the test for each fault that the
  // player finds.
  bool Play(const Plan& plan, match::ScriptedPlayer& player);
  // Like Play(), but after a defeat it tries again with the next seeds. Any seed may lose after a change of visual
  // effects or sounds, which use the same random numbers as the computer.
  bool Win(Plan plan, match::ScriptedPlayer& player);

  // Starts the program, and enters the scenario's match through the menus.
  void Enter(const Plan& plan);
  // Goes from the landing menu to the scenario's menu, and returns the path of its entry there.
  std::string OpenMenuOf(const std::string& scenario);
};

}  // namespace client::menus
