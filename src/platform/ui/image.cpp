#include "platform/ui/image.h"

#include <algorithm>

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

void Image::SetNativeSize() {
  if (picture) RectOf(*this).SetSize(picture->Size());
}

void Image::draw(Painter& painter) {
  Rect place = RectOf(*this).Area();
  if (!picture) return painter.Draw(nullptr, place, Tint(), fill);
  if (keepsShape) {
    const vec2 size = picture->Size();
    const vec2 shown = size * std::min(place.width / size.x, place.height / size.y);
    const vec2 corner = place.Center() - shown / 2.0f;
    place = Rect::Between(corner, corner + shown);
  }
  if (picture->border == vec4(0) || fill.kind == FillKind::Radial) return painter.Draw(picture, place, Tint(), fill);
  // A frame grows as a whole, so that its ends keep their shape.
  const float hidden = 1 - std::clamp(fill.amount, 0.0f, 1.0f);
  if (fill.kind == FillKind::Horizontal) {
    if (fill.reversed) place.x += place.width * hidden;
    place.width *= 1 - hidden;
  } else if (fill.kind == FillKind::Vertical) {
    if (fill.reversed) place.y += place.height * hidden;
    place.height *= 1 - hidden;
  }
  if (place.width > 0 && place.height > 0) painter.DrawFrame(picture, place, Tint());
}

DESCRIBE_RECORD(Image, Graphic, PROPERTY(Shown, SetShown, "picture"), PROPERTY(fillKind, setFillKind, "fill"),
                PROPERTY(fillAmount, SetFillAmount, "fillAmount"),
                PROPERTY(fillReversed, setFillReversed, "fillReversed"),
                PROPERTY(KeepsShape, SetKeepsShape, "keepsShape"))

}  // namespace platform
