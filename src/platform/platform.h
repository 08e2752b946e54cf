#pragma once

#include "foundation/foundation.h"

// Makes the names in the namespaces `foundation` and `runtime` available in all of `platform`.

namespace platform {
using namespace foundation;

// Registers the classes of src/platform whose names are used in scene files, content and messages. Calling it twice is
// harmless.
void RegisterPlatform();

}  // namespace platform
