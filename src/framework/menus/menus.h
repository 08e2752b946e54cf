#pragma once

#include "client/menus/menus.h"
#include "framework/match/match.h"

// Opens the rooms beneath for the whole of this one.

namespace framework::menus {
using namespace client::menus;
using namespace framework::match;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterFramework();

}  // namespace framework::menus
