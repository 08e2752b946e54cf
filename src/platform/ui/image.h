#pragma once

#include "platform/drawing/painter.h"
#include "platform/ui/graphic.h"

namespace platform {

// A picture on a canvas, or a plain area without one. A picture with borders is stretched as a frame.
class Image final : public Graphic {
 public:
  const PicturePtr& Shown() const { return picture; }
  void SetShown(PicturePtr shown);

  // The part of it that shows: for bars that grow and clocks that run out.
  const Fill& Filling() const { return fill; }
  void SetFilling(const Fill& part);
  void SetFillAmount(float amount) { SetFilling({fill.kind, amount, fill.reversed}); }

  // Keeps the picture's shape, in the middle of the rectangle.
  bool KeepsShape() const { return keepsShape; }
  void SetKeepsShape(bool keeps);

  // Has the picture be a sheet of so many equal ones, across and up, of which one shows: the first, unless the shader
  // values say another.
  vec2 Sheet() const { return sheet; }
  void SetSheet(vec2 columnsAndRows);

  RECORD(Image);

 private:
  void draw(Painter& painter) override;
  void drawFromSheet(Painter& painter, const Rect& place, Color color) const;
  void drawDissolving(Painter& painter, const Rect& place, Color color, float gone) const;

  FillKind fillKind() const { return fill.kind; }
  void setFillKind(FillKind kind) { SetFilling({kind, fill.amount, fill.reversed}); }
  float fillAmount() const { return fill.amount; }
  bool fillReversed() const { return fill.reversed; }
  void setFillReversed(bool reversed) { SetFilling({fill.kind, fill.amount, reversed}); }

  PicturePtr picture;
  Fill fill;
  bool keepsShape = false;
  vec2 sheet{1};
};

}  // namespace platform
