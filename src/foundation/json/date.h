/*
 * Converts between the system clock's time points and JSON integers, dropping any fraction of a
 * millisecond.
 */
#pragma once

#include <chrono>

#include "foundation/json/json.h"

namespace foundation {

// A point in time is written as whole milliseconds since 1970.
template <>
struct Json<std::chrono::system_clock::time_point> {
  using Time = std::chrono::system_clock::time_point;
  using Milliseconds = std::chrono::milliseconds;

  static std::int64_t ToMilliseconds(Time time) {
    return std::chrono::duration_cast<Milliseconds>(time.time_since_epoch()).count();
  }
  static void Write(JsonWriter& writer, Time time) { writer.Int(ToMilliseconds(time)); }
  static void Read(JsonReader& reader, Time& time) {
    if (reader.TryNull()) return;
    // The limits are the clock's own range in milliseconds, so converting back to its finer ticks
    // can't overflow. After a null, the time keeps its previous value.
    time = Time(Milliseconds(reader.Int(ToMilliseconds(Time::min()), ToMilliseconds(Time::max()))));
  }
};

}  // namespace foundation
