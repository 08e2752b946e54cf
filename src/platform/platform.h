#pragma once

#include "foundation/foundation.h"

// Makes the names in the namespaces `foundation` and `runtime` available in all of `platform`.

namespace platform {
using namespace foundation;

// Registers the components of src/platform, so that scene files and templates can name them. Calling it twice is
// harmless.
void RegisterPlatform();

}  // namespace platform
