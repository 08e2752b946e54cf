#pragma once

#include "client/match/match.h"

// Opens the rooms beneath for the whole of this one.

namespace client::menus {
using namespace match;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterMenus();

}  // namespace client::menus
