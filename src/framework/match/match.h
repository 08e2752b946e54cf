#pragma once

#include "client/match/match.h"
#include "framework/online/online.h"
#include "framework/ui/ui.h"

// Opens the rooms beneath for the whole of this one.

namespace framework::match {
using namespace client::match;
using namespace framework::online;
using namespace framework::ui;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterFrameworkMatch();

}  // namespace framework::match
