#pragma once

#include <vector>

#include "support/client/client_match_test.h"
#include "support/player/scripted_player.h"

namespace client::match {

// A whole match of the scripted player, from its start to the results, with the first-time hints.
class PlaythroughTest : public ClientMatchTest {
 protected:
  struct Plan {
    std::vector<Seat> seats;
    int seed = 1;
    MapLayout map = MapLayout::Fall;
    bool quickBattle = false;
    int scoreToWin = 30;
    // It stops after so many questions; a match that has more never ends.
    int questions = 3000;
    // After each so many questions it saves and leaves, starts the program anew, and continues.
    int sitting = 40;
    ivec2 size{1280, 720};
    bool largeText = false;
  };

  // Fails the test for each fault of the player, and each difference between the client's tree and the rules'.
  ScriptedPlayer::End Play(const Plan& plan, ScriptedPlayer& player);
};

}  // namespace client::match
