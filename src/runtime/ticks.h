#pragma once

#include <cstdint>

#include "runtime/clock.h"

namespace runtime {

// The milliseconds since the start in 32 bits, which begin anew after some weeks. May be read on any thread.
inline std::int32_t TickCount() {
  return static_cast<std::int32_t>(static_cast<std::int64_t>(Clock::Main().RealTime() * 1000));
}

// The milliseconds since an earlier count, also when it began anew in between.
inline std::int32_t TicksSince(std::int32_t earlier) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(TickCount()) - static_cast<std::uint32_t>(earlier));
}

}  // namespace runtime
