#pragma once

#include "game/game.h"

// Opens the rooms beneath for the whole of this one.

namespace client::terminal {
using namespace game;
}  // namespace client::terminal
