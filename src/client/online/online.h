#pragma once

#include "client/core/core.h"

// Lets the code in client::online use names from client::core and the libraries below it without a prefix.

namespace client::online {
using namespace core;

// Registers the classes to which content and messages refer by name, in this library and those that it uses. Only
// LobbySessionProvider is registered elsewhere. Calling it twice is harmless.
void RegisterOnline();

}  // namespace client::online
