#pragma once

#include "foundation/foundation.h"

// Opens the room beneath for the whole of this one.

namespace engine {
using namespace foundation;
}
