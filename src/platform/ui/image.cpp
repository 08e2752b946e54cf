/*
 * Draws a picture, or a plain area, into the rectangle of its object. The setters store a value
 * and request a redraw only if it differs from the old one. draw() then settles the place and
 * color and takes the first case that applies: no picture, a sheet, a dissolving picture, a plain
 * or radially filled picture, or a frame with borders. Since the cases exclude each other, a sheet
 * neither dissolves nor heeds the fill.
 */
#include "platform/ui/image.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace platform {

void Image::SetShown(PicturePtr shown) {
  if (shown == picture) return;
  picture = std::move(shown);
  Redraw();
}

void Image::SetFilling(const Fill& part) {
  if (part.kind == fill.kind && part.amount == fill.amount && part.reversed == fill.reversed) return;
  fill = part;
  Redraw();
}

void Image::SetKeepsShape(bool keeps) {
  if (keeps == keepsShape) return;
  keepsShape = keeps;
  Redraw();
}

void Image::SetSheet(vec2 columnsAndRows) {
  if (columnsAndRows == sheet) return;
  sheet = columnsAndRows;
  Redraw();
}

void Image::draw(Painter& painter) {
  Rect place = RectOf(*this).Area();
  const float shade = ShaderValue("_Shade", vec4(1)).x;
  const Color color = Tint() * Color{shade, shade, shade};
  if (!picture) return painter.Draw(nullptr, place, color, fill);
  if (keepsShape) {
    const vec2 size = picture->Size() / sheet;
    // The smaller factor makes the picture fit both ways. A picture of 200 x 100 in a place of 100
    // x 100 gets min(0.5, 1) = 0.5 and is shown as 100 x 50, centered. With a sheet, the size of a
    // single picture counts.
    const vec2 shown = size * std::min(place.width / size.x, place.height / size.y);
    const vec2 corner = place.Center() - shown / 2.0f;
    place = Rect::Between(corner, corner + shown);
  }
  if (sheet != vec2(1)) return drawFromSheet(painter, place, color);
  if (const float gone = ShaderValue("_Dissolver").x; gone > 0) return drawDissolving(painter, place, color, gone);
  if (picture->border == vec4(0) || fill.kind == FillKind::Radial) return painter.Draw(picture, place, color, fill);
  // A partly filled frame is drawn smaller instead of being cut off, so that both ends keep their shape.
  const float hidden = 1 - std::clamp(fill.amount, 0.0f, 1.0f);
  if (fill.kind == FillKind::Horizontal) {
    // Reversed, the far end stays in place: with a width of 100 and an amount of 0.3, x moves by
    // 70 and the width becomes 30.
    if (fill.reversed) place.x += place.width * hidden;
    place.width *= 1 - hidden;
  } else if (fill.kind == FillKind::Vertical) {
    if (fill.reversed) place.y += place.height * hidden;
    place.height *= 1 - hidden;
  }
  if (place.width > 0 && place.height > 0) painter.DrawFrame(picture, place, color);
}

void Image::drawFromSheet(Painter& painter, const Rect& place, Color color) const {
  // Only the fraction counts, so values beyond 1 start over. In a sheet of 4 x 2, (0.5, 0.5) gives
  // column 2 and row 1, counted from 0 at the lower left.
  const vec2 way = glm::fract(vec2(ShaderValue("_UVX").x, ShaderValue("_UVY").x));
  // The small addition is for animations, whose values may fall just short of the next picture.
  const vec2 corner = glm::floor(way * sheet + 0.01f) / sheet;
  painter.DrawPart(picture, Rect::Between(corner, corner + 1.0f / sheet), place, color);
}

// Draws the picture as it vanishes grain by grain, always in the same order. `gone` is how much has vanished, from 0 to
// 1.
void Image::drawDissolving(Painter& painter, const Rect& place, Color color, float gone) const {
  constexpr int grains = 24;
  constexpr float grainTime = 0.25f;
  for (int i = 0; i < grains * grains; ++i) {
    // A scrambled but fixed number from 0 to 1 for each grain. It depends on the index alone, so a
    // grain keeps its turn from frame to frame.
    const float order = glm::fract(std::sin(static_cast<float>(i) * 12.9898f) * 43758.547f);
    // Each grain fades over a stretch of `grainTime`. With `gone` at 0.5, grains up to order 0.375
    // have vanished, order 0.5 is at half opacity, and those from 0.625 on are still whole. The
    // factor 1 + grainTime makes even the last grain vanish when `gone` reaches 1.
    const float left = std::clamp((order + grainTime - gone * (1 + grainTime)) / grainTime, 0.0f, 1.0f);
    if (left == 0) continue;
    const vec2 corner = vec2(i % grains, i / grains) / static_cast<float>(grains);
    const Rect part{corner.x, corner.y, 1.0f / grains, 1.0f / grains};
    const vec2 start = place.Min() + corner * place.Size();
    painter.DrawPart(picture, part, Rect::Between(start, start + part.Size() * place.Size()), color.WithOpacity(left));
  }
}

// The fill is stored as three properties. Each setter replaces one part, keeps the other two and
// goes through SetFilling().
DESCRIBE_RECORD(Image, Graphic, PROPERTY(Shown, SetShown, "picture"), PROPERTY(fillKind, setFillKind, "fill"),
                PROPERTY(fillAmount, SetFillAmount, "fillAmount"),
                PROPERTY(fillReversed, setFillReversed, "fillReversed"),
                PROPERTY(KeepsShape, SetKeepsShape, "keepsShape"), PROPERTY(Sheet, SetSheet, "sheet"))

}  // namespace platform
