#pragma once

#include "engine/engine.h"

// Opens the rooms beneath for the whole of this one.

namespace game {
using namespace engine;
}
