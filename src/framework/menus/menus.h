#pragma once

#include "client/menus/menus.h"
#include "framework/match/match.h"

// Makes the names of client::menus, framework::match, and of the libraries that these use, available in
// framework::menus without a prefix.

namespace framework::menus {
using namespace client::menus;
using namespace framework::match;

// Registers the classes of framework::menus, and of the libraries that it uses, by the names that content and messages
// use. Calling it twice is harmless.
void RegisterFramework();

}  // namespace framework::menus
