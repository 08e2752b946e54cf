#pragma once

#include "game/game.h"
#include "platform/platform.h"

// Opens the rooms beneath for the whole of this one.

namespace client::terminal {
using namespace game;
using namespace platform;
}  // namespace client::terminal
