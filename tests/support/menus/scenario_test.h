#pragma once

#include <string>

#include "support/menus/menus_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// A lesson or a challenge, from the real start through its menu to the results. The scripted player plays it, with the
// computer's advice and the first-time hints.
class ScenarioTest : public MenusTest {
 protected:
  struct Plan {
    std::string scenario;
    int seed = 1;
    // Unless it is 0: after each so many questions it saves and leaves, starts the program anew, and continues.
    int sitting = 0;
    // After so many it stays to the end.
    int breaks = 4;
    bool quickBattle = false;
  };

  // Answers whether the results name the person as a winner. A match that drags on is resigned: the computer knows
  // nothing of a lesson's goals. Fails the test for each fault of the player.
  bool Play(const Plan& plan, match::ScriptedPlayer& player);
  // The same; but who loses tries again, with the next seeds. Looks and sounds draw from the same chance as the
  // computer, so no seed wins for good.
  bool Win(Plan plan, match::ScriptedPlayer& player);

  // Starts the program, and goes through the menus into that match.
  void Enter(const Plan& plan);
  // From the landing menu to the scenario's menu. Answers the way to its entry there.
  std::string OpenMenuOf(const std::string& scenario);
};

}  // namespace client::menus
