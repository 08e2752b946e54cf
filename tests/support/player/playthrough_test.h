#pragma once

#include <vector>

#include "support/client/client_match_test.h"
#include "support/player/scripted_player.h"

namespace client::match {

// Makes the scripted player play a whole match, from its start to the results, with the first-time hints.
class PlaythroughTest : public ClientMatchTest {
 protected:
  struct Plan {
    std::vector<Seat> seats;
    int seed = 1;
    MapLayout map = MapLayout::Fall;
    bool quickBattle = false;
    int scoreToWin = 30;
    // The player stops after this many questions. A match that needs more would never end.
    int questions = 3000;
    // Each time after this many questions, the player saves and leaves, restarts the program, and continues.
    int sitting = 40;
    ivec2 size{1280, 720};
    bool largeText = false;
  };

  // Fails the test for each fault that the player finds, and each difference between the client's tree and the rules'.
  ScriptedPlayer::End Play(const Plan& plan, ScriptedPlayer& player);
};

}  // namespace client::match
