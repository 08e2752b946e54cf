/*
 * Reads the system's time since boot, sleep included, unless the clock is simulated.
 */
#include "runtime/uptime.h"

#include <ctime>

#include "runtime/clock.h"

namespace runtime {

double Uptime() {
  if (Clock::Main().Simulated()) return Clock::Main().RealTime();
  std::timespec now{};
  ::clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

}  // namespace runtime
