#pragma once

#include "foundation/foundation.h"

// Opens the rooms beneath for the whole of this one.

namespace platform {
using namespace foundation;

// Registers the classes that scene files, content and messages of this room name. Calling it twice is harmless.
void RegisterPlatform();

}  // namespace platform
