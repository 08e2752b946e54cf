#pragma once

#include "game/game.h"

// Lets all code in namespace `ai` use names of `game`, `engine`, `foundation` and `runtime` without a prefix.

namespace ai {
using namespace game;
}
