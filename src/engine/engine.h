#pragma once

#include "foundation/foundation.h"

// Makes all names of `foundation` visible in `engine`.

namespace engine {
using namespace foundation;
}
