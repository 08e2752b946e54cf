#pragma once

#include <string_view>

#include "support/menus/menus_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// Plays a match in two sittings as a new user, by clicks alone.
class RoundTripTest : public MenusTest {
 protected:
  // Starts the program, looks at the settings and the rules, and sets up a match, which the scripted player plays for a
  // while. Saves and leaves it, restarts the program, continues the match, and resigns later. Saves a Picture() of each
  // screen of the menus on the way.
  void MakeRoundTrip();

 private:
  void lookAround();
  void setUpAMatch();
  void enterMatchBy(std::string_view button);
  void play(int questions);
  void reachLandingBy(std::string_view button);

  match::ScriptedPlayer player{1};
};

}  // namespace client::menus
