#pragma once

#include "platform/drawing/painter.h"
#include "platform/ui/graphic.h"

namespace platform {

// Shows a picture on a canvas, or a plain area if no picture is set. The borders of a picture keep their width when it
// is stretched.
class Image final : public Graphic {
 public:
  const PicturePtr& Shown() const { return picture; }
  void SetShown(PicturePtr shown);

  // The part of the picture that is shown, for bars that grow and clocks that run out.
  const Fill& Filling() const { return fill; }
  void SetFilling(const Fill& part);
  void SetFillAmount(float amount) { SetFilling({fill.kind, amount, fill.reversed}); }

  // Whether the picture keeps its proportions, in the middle of the rectangle, instead of filling it.
  bool KeepsShape() const { return keepsShape; }
  void SetKeepsShape(bool keeps);

  // Treats the picture as a sheet of equally large pictures and shows only one: the lower left one, unless the shader
  // values "_UVX" and "_UVY" choose another.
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
