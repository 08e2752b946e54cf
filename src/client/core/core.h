#pragma once

#include "platform/platform.h"

// Lets the code in client::core use names from `platform`, `foundation` and `runtime` without a prefix.

namespace client::core {
using namespace platform;

// Registers the classes of this library, and of the libraries that it uses, so that content and messages can refer to
// them by name. Calling it twice is harmless.
void RegisterCore();

}  // namespace client::core
