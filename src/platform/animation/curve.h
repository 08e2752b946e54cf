#pragma once

#include <optional>
#include <vector>

#include "foundation/json/json.h"
#include "platform/platform.h"

namespace platform {

// A value that changes over time, or over any other number, and is interpolated between keys. In files, it is a list of
// keys, such as [[0, 0], [0.5, 2], [1, 0]] for straight lines. In a bent curve, a key is [time, value, slope before,
// slope after].
class Curve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    // The slopes of the curve just before and after the key. Without a slope, the curve leads straight to the
    // neighboring key.
    std::optional<float> slopeBefore;
    std::optional<float> slopeAfter;
  };

  // Sorted by time.
  std::vector<Key> keys;

  // Returns the value at this time. The value of the first key also applies before it, and that of the last key after
  // it. Returns 0 if there are no keys.
  float At(float time) const;
};

}  // namespace platform

template <>
struct foundation::Json<platform::Curve> {
  static bool IsAbsent(const platform::Curve& curve) { return curve.keys.empty(); }
  static void Write(JsonWriter& writer, const platform::Curve& curve);
  static void Read(JsonReader& reader, platform::Curve& curve);
};
