#pragma once

#include "client/core/core.h"

// Lets the code in client::online use names from client::core and the libraries below it without a prefix.

namespace client::online {
using namespace core;

// Registers the classes of this library except LobbySessionProvider, and of the libraries that it uses, so that content
// and messages can refer to them by name. Calling it twice is harmless.
void RegisterOnline();

}  // namespace client::online
