#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "platform/geometry.h"

namespace platform {

// Red, green and blue, multiplied by the opacity, and that.
using Tint = std::array<std::uint8_t, 4>;
Tint TintOf(const Color& color);

// Triangles on the screen, in pixels from its upper left corner.
struct ScreenMesh {
  struct Vertex {
    vec2 position;
    Tint tint;
    vec2 texture;  // a fraction, from the upper left corner
    friend bool operator==(const Vertex&, const Vertex&) = default;
  };
  // Three for each triangle.
  std::vector<Vertex> vertices;

  // A vertex before the division by its distance, which is the third value.
  struct Corner {
    vec3 place;
    Tint tint;
    vec2 texture{0};
  };
  // Adds what of a triangle is further away than `near`.
  void Add(const Corner& first, const Corner& second, const Corner& third, float near);
  // The whole pixels that it touches.
  Rect Bounds() const;

  friend bool operator==(const ScreenMesh&, const ScreenMesh&) = default;
};

}  // namespace platform
