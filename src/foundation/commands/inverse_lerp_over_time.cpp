/*
 * Drives a callback with the elapsed fraction of a time span.
 */
#include "foundation/commands/inverse_lerp_over_time.h"

#include <algorithm>

#include "runtime/clock.h"

namespace foundation {

Steps<Wait> InverseLerpOverTime(double seconds, std::function<void(double)> onTick) {
  return InverseLerpOverTime(seconds, [] { return Clock::Main().Time(); }, std::move(onTick));
}

Steps<Wait> InverseLerpOverTime(double seconds, std::function<double()> getTime, std::function<void(double)> onTick) {
  const double start = getTime();
  onTick(0);
  for (double now = getTime(); now < start + seconds; now = getTime()) {
    co_yield NextFrame{};
    // The time was read before the yield. If seconds is 2 and 0.5 seconds had passed then, this
    // passes 0.25, however long the frame took.
    onTick(std::clamp((now - start) / seconds, 0.0, 1.0));
  }
}

}  // namespace foundation
