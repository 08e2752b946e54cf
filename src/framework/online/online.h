#pragma once

#include "client/online/online.h"

// Opens the rooms beneath for the whole of this one.

namespace framework::online {
using namespace client::online;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterFrameworkOnline();

}  // namespace framework::online
