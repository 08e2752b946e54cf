#pragma once

#include <string>

#include "foundation/json/class_info.h"
#include "game/game.h"

namespace game {

// A goal of a lesson. It is reached when `current` has come to `max`.
struct Objective {
  int id = 0;
  std::string locStr;  // the key of its text
  int current = 0;
  int max = 0;

  RECORD(Objective);
};

}  // namespace game
