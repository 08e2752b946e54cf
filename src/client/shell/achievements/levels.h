#pragma once

#include "client/shell/shell.h"

namespace client::shell {

// How far a player has come. The title of each level is the localized text "level.title.<level>".
struct PlayerLevel {
  int level = 1;
  // How many challenges the player has completed since reaching this level, and how many they must complete in total to
  // get from this level to the next one. At the last level, `challengesRequired` is 0.
  int challengesCompleted = 0;
  int challengesRequired = 0;

  // The progress towards the next level, from 0 to 1. At the last level it is 1.
  float Fill() const;
};

PlayerLevel LevelFor(int completedChallenges);

}  // namespace client::shell
