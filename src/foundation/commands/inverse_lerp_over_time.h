#pragma once

#include <functional>

#include "foundation/foundation.h"
#include "runtime/wait.h"

namespace foundation {

// Calls `onTick` each frame with how much of the duration has passed, from 0 up to but never 1. What it passes is the
// reading of the frame before. It goes by game time, or by another clock.
Steps<Wait> InverseLerpOverTime(double seconds, std::function<void(double)> onTick);
Steps<Wait> InverseLerpOverTime(double seconds, std::function<double()> getTime, std::function<void(double)> onTick);

}  // namespace foundation
