#pragma once

#include "client/core/core.h"

// Lets the code in client::ui use the names of client::core, platform, foundation and runtime without a prefix.

namespace client::ui {
using namespace core;

// Scene files and messages refer to classes by name. This registers those of client::ui and of all libraries that it
// uses. May be called more than once.
void RegisterUi();

}  // namespace client::ui
