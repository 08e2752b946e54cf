#pragma once

#include "client/online/online.h"
#include "client/ui/ui.h"
#include "game/game.h"
#include "runtime/event.h"
#include "runtime/wait.h"

// Lets the code in client::shell use names from `game`, `online`, `ui` and the libraries below them without a prefix.

namespace client::shell {
using namespace game;
using namespace online;
using namespace ui;
using runtime::Event;  // not engine::Event, an event of the rules
using runtime::Until;

// Registers the classes of this library, and of the libraries that it uses, so that content and messages can refer to
// them by name. Calling it twice is harmless.
void RegisterShell();

}  // namespace client::shell
