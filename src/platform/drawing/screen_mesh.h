#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "platform/geometry.h"

namespace platform {

// Red, green and blue, multiplied by the opacity, and then the opacity itself.
using Tint = std::array<std::uint8_t, 4>;
Tint TintOf(const Color& color);

// Triangles on the screen, in pixels from its upper left corner.
struct ScreenMesh {
  struct Vertex {
    vec2 position;
    Tint tint;
    vec2 texture;  // a fraction of the picture, from its upper left corner
    friend bool operator==(const Vertex&, const Vertex&) = default;
  };
  // Three for each triangle.
  std::vector<Vertex> vertices;

  // A vertex whose x and y still have to be divided by the distance, which is the third value of `place`.
  struct Corner {
    vec3 place;
    Tint tint;
    vec2 texture{0};
  };
  // Adds the part of a triangle that is further away than `near`.
  void Add(const Corner& first, const Corner& second, const Corner& third, float near);
  // Returns the smallest rectangle of whole pixels around all triangles.
  Rect Bounds() const;

  friend bool operator==(const ScreenMesh&, const ScreenMesh&) = default;
};

}  // namespace platform
