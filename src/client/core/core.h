#pragma once

#include "platform/platform.h"

// Opens the rooms beneath for the whole of this one.

namespace client::core {
using namespace platform;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterCore();

}  // namespace client::core
