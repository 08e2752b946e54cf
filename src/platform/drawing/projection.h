#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/drawing/output.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/renderer.h"

// From what a drawable says of itself to where that lies on the screen.

namespace platform {

class LargePicture;

struct Renderer::View {
  // What a shape was last shown with, to stand in for a texture that isn't there yet.
  struct Standby {
    PicturePtr picture;
    std::shared_ptr<const LargePicture> large;
    TexturePtr texture;
    vec2 wanted{0};  // the size that the texture should have had
  };

  const Camera* camera;
  mat4 toScreen{0};
  Rect window;
  float alpha = 0;
  std::int64_t looks = 0;
  std::int64_t renderer = 0;
  bool unfinished = false;  // some texture is a stand-in
  double work = 0;          // see PublishedLimits::Work

  std::int64_t stamp = 0;  // another one whenever it looks different
  Rect bounds;
  // One of both for each shape.
  std::vector<Piece> pieces;
  std::vector<Standby> standbys;
};

struct Drawable::Cache {
  std::vector<Painter::Shape> shapes;
  Rect area;
  std::int64_t looks = 0;
  std::vector<std::unique_ptr<Renderer::View>> views;
};

// What has happened since a view was last projected.
struct ViewChange {
  bool moved;
  bool redrawn;
};

// Projects the shapes with view.toScreen to view.window; what lies nearer than `near` is cut off. Answers whether the
// view looks different now.
bool Project(const std::vector<Painter::Shape>& shapes, float near, ViewChange change, TextureStore& textures,
             Renderer::View& view);

}  // namespace platform
