#pragma once

#include "game/game.h"

// Lets code in the namespace `tutorials` use the names of the libraries it depends on, such as `game`, without a
// prefix.

namespace tutorials {
using namespace game;
using engine::Event;  // instead of runtime::Event
}  // namespace tutorials
