#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "foundation/util/enum_names.h"
#include "platform/content/font.h"
#include "platform/content/picture.h"
#include "platform/geometry.h"

namespace platform {

// Which part of a picture shows: for bars that grow and clocks that run out.
VORN_ENUM(FillKind, Whole, Horizontal, Vertical, Radial);
struct Fill {
  FillKind kind = FillKind::Whole;
  float amount = 1;
  // Whether the filling grows in the opposite direction. Normally, it grows to the right, upward, or clockwise. A
  // radial filling begins at the top in both cases.
  bool reversed = false;
};

struct MeshVertex {
  vec3 position{0};
  vec2 texture{0};  // a fraction of the picture, from its lower left corner
  Color color;
};

// Records what a Drawable looks like, in the space of its object. On a canvas, lengths are in units of the canvas, and
// the origin is the pivot. Elsewhere, lengths are in units of the world. Later shapes cover earlier ones.
class Painter {
 public:
  void Rectangle(const Rect& place, Color color);

  // Stretches a picture over a place.
  void Draw(const PicturePtr& picture, const Rect& place, Color color = {}, const Fill& fill = {});
  // Like Draw(), but the picture's borders keep their own size times `borderScale`: for frames, buttons and bubbles.
  void DrawFrame(const PicturePtr& picture, const Rect& place, Color color = {}, float borderScale = 1);
  // Draws only a part of a picture, in fractions from its lower left corner.
  void DrawPart(const PicturePtr& picture, const Rect& part, const Rect& place, Color color = {});

  // Draws text in one style on one line. The caller has to lay it out: see Font::Width(). The letters grow by
  // `thickening` on all sides, but at most by `size`. To give a text an outline, draw thickened letters below it.
  void Text(const FontPtr& font, std::string_view run, vec2 baseline, float size, Color color = {},
            FontStyle style = {}, float thickening = 0);

  // Draws triangles, with three indices for each, seen from both sides. Without a picture, they have the colors of
  // their vertices.
  void Mesh(const PicturePtr& picture, std::span<const MeshVertex> vertices, std::span<const std::uint32_t> triangles);

  // The recorded shapes, for the code that projects them to the screen.
  struct Quad {
    PicturePtr picture;     // nullptr for an area of one color
    Rect part{0, 0, 1, 1};  // of the picture, as fractions from its lower left corner
    Rect place;
    Color color;
    float borderScale = 0;  // the scale of the borders; 0: they stretch like the rest
    float sector = 1;       // which sector shows: 0.25 is a quarter clockwise from the top, -0.25 counterclockwise
  };
  struct Run {
    FontPtr font;
    std::string text;
    vec2 baseline;
    float size;
    Color color;
    FontStyle style;
    float thickening = 0;
  };
  struct Triangles {
    PicturePtr picture;
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
  };
  using Shape = std::variant<Quad, Run, Triangles>;
  std::vector<Shape> shapes;
};

}  // namespace platform
