/*
 * Cuts triangles off in front of the camera, divides them by their distance and collects them as
 * flat triangles in pixels, with tints already multiplied by opacity.
 */
#include "platform/drawing/screen_mesh.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {

ScreenMesh::Corner cornerBetween(const ScreenMesh::Corner& one, const ScreenMesh::Corner& other, float way) {
  ScreenMesh::Corner corner{glm::mix(one.place, other.place, way), {}, glm::mix(one.texture, other.texture, way)};
  for (int i = 0; i < 4; ++i) corner.tint[i] = static_cast<std::uint8_t>(std::lerp(one.tint[i], other.tint[i], way));
  return corner;
}

}  // namespace

// Values outside 0 to 1 are clamped first. Red 1, green 0.5 and blue 0 at opacity 0.5 give 128,
// 64, 0 and 128.
Tint TintOf(const Color& color) {
  const float opacity = std::clamp(color.a, 0.0f, 1.0f) * 255;
  const auto part = [&](float value) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * opacity));
  };
  return {part(color.r), part(color.g), part(color.b), part(1)};
}

void ScreenMesh::Add(const Corner& first, const Corner& second, const Corner& third, float near) {
  const Corner* const corners[] = {&first, &second, &third};
  // The part of the triangle in front of the camera has up to four corners.
  std::array<Corner, 4> left;
  int count = 0;
  for (int i = 0; i < 3; ++i) {
    const Corner& here = *corners[i];
    const Corner& next = *corners[(i + 1) % 3];
    const bool isHere = here.place.z > near;
    const bool isNext = next.place.z > near;
    if (isHere) left[count++] = here;
    // An edge that crosses `near` gets a new corner there: from 3 to 0 with `near` at 1, it lies
    // 2/3 of the way. The divisor can't be 0, as the ends are on different sides.
    if (isHere != isNext)
      left[count++] = cornerBetween(here, next, (near - here.place.z) / (next.place.z - here.place.z));
  }
  // Four corners become the triangles 0 1 2 and 0 2 3. With none left, nothing is added.
  for (int i = 2; i < count; ++i)
    for (const Corner& corner : {left[0], left[i - 1], left[i]})
      vertices.push_back({vec2(corner.place) / corner.place.z, corner.tint, glm::clamp(corner.texture, 0.0f, 1.0f)});
}

Rect ScreenMesh::Bounds() const {
  if (vertices.empty()) return {};
  vec2 low = vertices[0].position, high = low;
  for (const Vertex& vertex : vertices) {
    low = glm::min(low, vertex.position);
    high = glm::max(high, vertex.position);
  }
  return Rect::Between(glm::floor(low), glm::ceil(high));
}

}  // namespace platform
