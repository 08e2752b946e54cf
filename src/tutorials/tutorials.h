#pragma once

#include "game/game.h"

// Opens the rooms beneath for the whole of this one.

namespace tutorials {
using namespace game;
using engine::Event;  // not that of the runtime
}  // namespace tutorials
