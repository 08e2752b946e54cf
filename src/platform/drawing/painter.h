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
  // Horizontal: from the left, vertical: from the bottom, radial: clockwise from the top; or the other way round.
  bool reversed = false;
};

struct MeshVertex {
  vec3 position{0};
  vec2 texture{0};  // a fraction of the picture, from its lower left corner
  Color color;
};

// Takes down what a Drawable looks like, in the space of its object: on a canvas in the canvas's units with the pivot
// as the origin, in the world in the world's. What is drawn later covers what was drawn before.
class Painter {
 public:
  void Rectangle(const Rect& place, Color color);

  // Stretches a picture over a place.
  void Draw(const PicturePtr& picture, const Rect& place, Color color = {}, const Fill& fill = {});
  // The same, but the picture's borders keep their own size times `borderScale`: for frames, buttons and bubbles.
  void DrawFrame(const PicturePtr& picture, const Rect& place, Color color = {}, float borderScale = 1);
  // Only a part of a picture, as fractions from its lower left corner.
  void DrawPart(const PicturePtr& picture, const Rect& part, const Rect& place, Color color = {});

  // One run of text in one style, on one line. Layout is up to the caller: see Font::Width(). The letters grow by
  // `thickening` all round, at most by their size: drawn so beneath the text itself, they are its outline.
  void Text(const FontPtr& font, std::string_view run, vec2 baseline, float size, Color color = {},
            FontStyle style = {}, float thickening = 0);

  // Triangles, three indices each, seen from both sides. Without a picture they have their vertices' colours.
  void Mesh(const PicturePtr& picture, std::span<const MeshVertex> vertices, std::span<const std::uint32_t> triangles);

  // For those who carry it to the screen.
  struct Quad {
    PicturePtr picture;     // none for a plain area
    Rect part{0, 0, 1, 1};  // of the picture, as fractions from its lower left corner
    Rect place;
    Color color;
    float borderScale = 0;  // 0: the borders stretch like the rest
    float sector = 1;       // what a clock's hand has passed over; below 0 counterclockwise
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
