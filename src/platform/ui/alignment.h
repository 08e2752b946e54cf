#pragma once

#include "foundation/json/json.h"
#include "foundation/util/enum_names.h"
#include "platform/geometry.h"
#include "platform/scene/rect_transform.h"

namespace platform {

VORN_ENUM(Axis, Horizontal, Vertical);

// Where something lies in a larger rectangle.
VORN_ENUM(Alignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

// Returns the fractions of the free space that lie to the left of the aligned content (x) and above it (y).
inline vec2 RoomBefore(Alignment alignment) {
  const int place = static_cast<int>(alignment);
  return vec2(place % 3, place / 3) / 2.0f;
}

}  // namespace platform

// A margin is written as [left, right, top, bottom].
template <>
struct foundation::Json<platform::Margin> {
  static void Write(JsonWriter& writer, const platform::Margin& margin) {
    Json<std::vector<float>>::Write(writer, {margin.left, margin.right, margin.top, margin.bottom});
  }
  static void Read(JsonReader& reader, platform::Margin& margin) {
    std::vector<float> widths;
    Json<std::vector<float>>::Read(reader, widths);
    if (widths.size() != 4) reader.Fail("A margin has four widths: left, right, top, bottom");
    margin = {widths[0], widths[1], widths[2], widths[3]};
  }
};
