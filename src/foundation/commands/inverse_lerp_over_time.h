#pragma once

#include <functional>

#include "foundation/foundation.h"
#include "runtime/wait.h"

namespace foundation {

// Calls `onTick` each frame, until `seconds` have passed. Its argument is the fraction of this time that had passed one
// frame earlier. So the argument begins at 0, and never gets to 1. Time is measured with `getTime`, or else in game
// time.
Steps<Wait> InverseLerpOverTime(double seconds, std::function<void(double)> onTick);
Steps<Wait> InverseLerpOverTime(double seconds, std::function<double()> getTime, std::function<void(double)> onTick);

}  // namespace foundation
