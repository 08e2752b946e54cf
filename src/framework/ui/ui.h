#pragma once

#include "client/online/online.h"
#include "client/ui/ui.h"

// Makes the names of client::online and client::ui usable without a prefix in all of framework::ui.

namespace framework::ui {
using namespace client::online;
using namespace client::ui;

// Registers the classes that content and messages refer to by name, also those of client::ui and client::online.
// Calling it twice is harmless.
void RegisterFrameworkUi();

}  // namespace framework::ui
