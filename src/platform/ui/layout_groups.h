#pragma once

#include "platform/ui/layout.h"

namespace platform {

// Places its children one after the other. Where there is room left, it goes to those that are flexible; where it is
// too narrow, all shrink towards their smallest size.
class LinearLayout : public LayoutGroup {
 public:
  float spacing = 0;
  // Shares left over room among all children, and stretches them across.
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

// Places its children in two rows like the teeth of a zipper: every other one, from the second on, stands higher.
class ZipperLayout final : public LayoutGroup {
 public:
  float rowHeight = 100;
  // From one child to the next, and from row to row. Below 0 they overlap.
  vec2 staggerSize{0};
  // It is the first that stands higher.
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
