#pragma once

#include "client/online/online.h"

// Makes the names of client::online usable without a prefix in all of framework::online.

namespace framework::online {
using namespace client::online;

// Registers the classes that content and messages refer to by name, including those that RegisterOnline() registers.
// Calling it twice is harmless.
void RegisterFrameworkOnline();

}  // namespace framework::online
