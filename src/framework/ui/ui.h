#pragma once

#include "client/online/online.h"
#include "client/ui/ui.h"

// Opens the rooms beneath for the whole of this one.

namespace framework::ui {
using namespace client::online;
using namespace client::ui;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterFrameworkUi();

}  // namespace framework::ui
