#pragma once

#include "platform/ui/layout.h"

namespace platform {

// Places its children in a row or a column. Space that is left over goes to the flexible ones. If there is too little
// space, all of them shrink toward their minimum size.
class LinearLayout : public LayoutGroup {
 public:
  float spacing = 0;
  // Whether the children are enlarged to fill the width or the height. In a row, `expandWidth` divides the remaining
  // width among the children, and `expandHeight` makes each child as high as the row. In a column, it is the other way
  // round.
  bool expandWidth = false;
  bool expandHeight = false;

  RECORD(LinearLayout);

 protected:
  explicit LinearLayout(Axis direction) : direction(direction) {}
  void watch(Fingerprint& print) override;
  LayoutSizes measure(Axis axis) override;
  void arrange(Axis axis) override;

 private:
  LayoutSizes wishOf(const SceneObject& child, Axis axis) const;
  void arrangeInLine(Axis axis);
  void arrangeAcross(Axis axis);

  const Axis direction;
};

class HorizontalLayout final : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(Axis::Horizontal) {}
  RECORD(HorizontalLayout);
};

class VerticalLayout final : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(Axis::Vertical) {}
  RECORD(VerticalLayout);
};

// Places its children in rows of cells of one size.
class GridLayout final : public LayoutGroup {
 public:
  vec2 cellSize{100};
  vec2 spacing{0};
  int columns = 0;  // 0: as many as there is room for

  RECORD(GridLayout);

 private:
  void watch(Fingerprint& print) override;
  LayoutSizes measure(Axis axis) override;
  void arrange(Axis axis) override;
  int columnCount();
  float extent(int cells, Axis axis) const;
};

// Places its children in two rows like the teeth of a zipper: every other one stands higher.
class ZipperLayout final : public LayoutGroup {
 public:
  float rowHeight = 100;
  // The gap from one child to the next (x) and between the two rows (y). If it is negative, they overlap.
  vec2 staggerSize{0};
  // Whether the first child stands in the upper row and the second in the lower one. If not, it is the other way round.
  bool beginStaggered = false;

  RECORD(ZipperLayout);

 private:
  void watch(Fingerprint& print) override;
  LayoutSizes measure(Axis axis) override;
  void arrange(Axis axis) override;
  static float widthOf(const SceneObject& child);
  float extent(Axis axis) const;
};

}  // namespace platform
