#pragma once

#include "client/core/core.h"

// Opens the rooms beneath for the whole of this one.

namespace client::ui {
using namespace core;

// Registers the classes that content and messages name, of this room and those beneath. Calling it twice is harmless.
void RegisterUi();

}  // namespace client::ui
