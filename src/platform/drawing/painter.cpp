/*
 * Appends one entry to `shapes` for each call, or none for blank text and empty fills, so that
 * Project() can later visit them in the order of the calls.
 */
#include "platform/drawing/painter.h"

#include <algorithm>

namespace platform {
void Painter::Rectangle(const Rect& place, Color color) { Draw(nullptr, place, color); }

void Painter::Draw(const PicturePtr& picture, const Rect& place, Color color, const Fill& fill) {
  const float amount = std::clamp(fill.amount, 0.0f, 1.0f);
  Rect part{0, 0, 1, 1};
  switch (fill.kind) {
    case FillKind::Whole:
      break;
    case FillKind::Horizontal:
      part = {fill.reversed ? 1 - amount : 0, 0, amount, 1};
      break;
    case FillKind::Vertical:
      part = {0, fill.reversed ? 1 - amount : 0, 1, amount};
      break;
    case FillKind::Radial:
      // `part` stays whole for a radial fill, so the check after the switch wouldn't stop an empty
      // one.
      if (amount == 0) return;
      break;
  }
  if (part.width <= 0 || part.height <= 0) return;
  // The place shrinks with the part, so the picture is cut, not squeezed: a reversed horizontal
  // 0.25 of a width of 200 covers 150 to 200.
  const vec2 lower = place.Min() + place.Size() * part.Min();
  Quad quad{picture, part, Rect::Between(lower, lower + place.Size() * part.Size()), color};
  if (fill.kind == FillKind::Radial) quad.sector = fill.reversed ? -amount : amount;
  shapes.push_back(std::move(quad));
}

void Painter::DrawPart(const PicturePtr& picture, const Rect& part, const Rect& place, Color color) {
  shapes.push_back(Quad{picture, part, place, color});
}

void Painter::DrawFrame(const PicturePtr& picture, const Rect& place, Color color, float borderScale) {
  shapes.push_back(Quad{.picture = picture, .place = place, .color = color, .borderScale = borderScale});
}

void Painter::Text(const FontPtr& font, std::string_view run, vec2 baseline, float size, Color color, FontStyle style,
                   float thickening) {
  if (run.find_first_not_of(' ') == std::string_view::npos) return;
  // The text is copied because `run` is only a view.
  shapes.push_back(Run{font, std::string(run), baseline, size, color, style, std::min(thickening, size)});
}

void Painter::Mesh(const PicturePtr& picture, std::span<const MeshVertex> vertices,
                   std::span<const std::uint32_t> triangles) {
  // Each index must be less than the number of vertices, because Project() looks them up by it.
  shapes.push_back(Triangles{picture, {vertices.begin(), vertices.end()}, {triangles.begin(), triangles.end()}});
}

}  // namespace platform
