#pragma once

#include "client/online/online.h"
#include "client/ui/ui.h"
#include "game/game.h"
#include "runtime/event.h"
#include "runtime/wait.h"

// Opens the rooms beneath for the whole of this one.

namespace client::shell {
using namespace game;
using namespace online;
using namespace ui;
using runtime::Event;  // not those of the rules
using runtime::Until;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterShell();

}  // namespace client::shell
