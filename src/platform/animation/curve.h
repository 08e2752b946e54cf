#pragma once

#include <optional>
#include <vector>

#include "foundation/json/json.h"
#include "platform/platform.h"

namespace platform {

// A value over time, or over whatever else runs from somewhere to somewhere, drawn through its keys. In files a list of
// them: [[0, 0], [0.5, 2], [1, 0]] has straight lines; [time, value, slope before, slope after] bends them.
class Curve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    // How steeply the curve comes in and goes on; without it it heads straight for the neighbouring key.
    std::optional<float> slopeBefore;
    std::optional<float> slopeAfter;
  };

  // By time.
  std::vector<Key> keys;

  // Before the first key it has the first key's value, after the last one the last one's; without keys 0.
  float At(float time) const;
};

}  // namespace platform

template <>
struct foundation::Json<platform::Curve> {
  static bool IsAbsent(const platform::Curve& curve) { return curve.keys.empty(); }
  static void Write(JsonWriter& writer, const platform::Curve& curve);
  static void Read(JsonReader& reader, platform::Curve& curve);
};
