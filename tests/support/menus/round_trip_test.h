#pragma once

#include <string_view>

#include "support/menus/menus_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// A newcomer's two sittings, by clicks alone.
class RoundTripTest : public MenusTest {
 protected:
  // From the real start past the settings, the rules and the set-up into a match, which the scripted player plays for
  // a while. It is saved and left; the program starts anew; it is continued, played on, and resigned. Each screen of
  // the menus gets its Picture().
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
