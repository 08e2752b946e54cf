#pragma once

#include "client/match/match.h"

// Lets code in client::menus use the names of the libraries it depends on, such as client::match, without a prefix.

namespace client::menus {
using namespace match;

// Registers the classes that content files and messages refer to by name: those of client::menus and of the libraries
// it depends on. Calling this twice is harmless.
void RegisterMenus();

}  // namespace client::menus
