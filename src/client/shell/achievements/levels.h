#pragma once

#include "client/shell/shell.h"

namespace client::shell {

// How far a player has come. Its title is the text "level.title.<level>".
struct PlayerLevel {
  int level = 1;
  // Since this level was reached, and from it to the next one; the last has 0 of those.
  int challengesCompleted = 0;
  int challengesRequired = 0;

  // The way to the next level, from 0 to 1. The last level is full.
  float Fill() const;
};

PlayerLevel LevelFor(int completedChallenges);

}  // namespace client::shell
