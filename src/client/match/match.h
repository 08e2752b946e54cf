#pragma once

#include "client/shell/shell.h"

// Opens the rooms beneath for the whole of this one.

namespace client::match {
using namespace shell;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterMatch();

}  // namespace client::match
