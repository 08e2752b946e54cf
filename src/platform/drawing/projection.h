#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/drawing/output.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/renderer.h"

// Projects the shapes of a drawable to the screen. Each shape becomes a Piece, which an Output can paint.

namespace platform {

class LargePicture;

struct Renderer::View {
  // What was used to show a shape the last time. The old texture is shown again while a better one isn't ready.
  struct Standby {
    PicturePtr picture;
    std::shared_ptr<const LargePicture> large;
    TexturePtr texture;
    vec2 wanted{0};  // the right size at that time; `texture` may be an older one of another size
  };

  const Camera* camera;
  mat4 toScreen{0};
  Rect window;
  float alpha = 0;
  std::int64_t looks = 0;
  std::int64_t renderer = 0;
  bool unfinished = false;  // some texture is a stand-in
  double work = 0;          // see PublishedLimits::Work

  std::int64_t stamp = 0;  // changes whenever the view looks different
  Rect bounds;
  // Both have one element for each shape.
  std::vector<Piece> pieces;
  std::vector<Standby> standbys;
};

struct Drawable::Cache {
  std::vector<Painter::Shape> shapes;
  Rect area;
  std::int64_t looks = 0;
  std::vector<std::unique_ptr<Renderer::View>> views;
};

// What has happened since Project() was last called for a view.
struct ViewChange {
  bool moved;
  bool redrawn;
};

// Projects the shapes to the area `view.window` with the matrix `view.toScreen`. Cuts off what is nearer than `near`.
// Returns whether the view looks different now.
bool Project(const std::vector<Painter::Shape>& shapes, float near, ViewChange change, TextureStore& textures,
             Renderer::View& view);

}  // namespace platform
