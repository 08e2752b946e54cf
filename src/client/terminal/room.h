#pragma once

#include "game/game.h"

// Lets the code in client::terminal use names from `game` and the libraries below it without a prefix.

namespace client::terminal {
using namespace game;
}  // namespace client::terminal
