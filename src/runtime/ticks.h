#pragma once

#include <cstdint>

#include "runtime/clock.h"

namespace runtime {

// Returns the milliseconds since the clock was created. The 32-bit number overflows after some weeks. May be called on
// any thread.
inline std::int32_t TickCount() {
  return static_cast<std::int32_t>(static_cast<std::int64_t>(Clock::Main().RealTime() * 1000));
}

// Returns the milliseconds since an earlier TickCount(), even if the count has overflowed in between.
inline std::int32_t TicksSince(std::int32_t earlier) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(TickCount()) - static_cast<std::uint32_t>(earlier));
}

}  // namespace runtime
