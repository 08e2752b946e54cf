#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/renderer.h"
#include "platform/drawing/texture.h"

// From what a drawable says of itself to where that lies on the screen. From here on, pixels count from the upper left
// corner, as the machine has it.

namespace platform {

struct ScreenVertex {
  vec2 position;
  std::array<std::uint8_t, 4> color;
  vec2 texture;  // from the upper left corner
};

struct Renderer::View {
  // A picture that stands straight is copied from `source` to `target`, whole pixels both; anything else is triangles.
  struct Piece {
    TexturePtr texture;  // none for a plain area
    vec2 wanted{0};      // the size that the texture should have; it may lag behind while things grow or shrink
    Rect source;
    Rect target;
    std::array<std::uint8_t, 4> color;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
  };

  const Camera* camera;
  mat4 toScreen{0};
  float alpha = 0;
  std::int64_t looks = 0;
  std::int64_t renderer = 0;
  bool unfinished = false;  // some texture lags behind

  std::int64_t stamp = 0;  // another one for each new projection
  Rect bounds;
  std::vector<Piece> pieces;
  std::vector<ScreenVertex> vertices;
  std::vector<int> indices;
};

struct Drawable::Cache {
  std::vector<Painter::Shape> shapes;
  Rect area;
  std::int64_t looks = 0;
  std::vector<std::unique_ptr<Renderer::View>> views;
};

// Projects the shapes with view.toScreen to the camera's part of the window; what lies nearer than `near` is cut off.
// `sameLooks`: the view shows an earlier projection of the same shapes.
void Project(const std::vector<Painter::Shape>& shapes, const Rect& window, float near, bool sameLooks,
             TextureStore& textures, Renderer::View& view);

}  // namespace platform
