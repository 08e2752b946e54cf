/*
 * Implements the groups that place children in a line, in a grid or in two staggered rows. For
 * each axis, measure() adds up what the children need, including gaps and padding, and arrange()
 * later turns the size that the group really got into offsets for place(). The vertical step may
 * rely on widths that the horizontal one has set. Each watch() hashes the public fields of its
 * class, so that assigning to them is enough to trigger a new layout.
 */
#include "platform/ui/layout_groups.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/scene_json.h"

namespace platform {

// A field that affects the arrangement must be added here, or changing it has no effect until
// something else causes a layout.
void LinearLayout::watch(Fingerprint& print) {
  LayoutGroup::watch(print);
  print << spacing << expandWidth << expandHeight;
}

// Returns the sizes that a child asks for. A child that asks for nothing keeps its size, unless the layout expands it.
LayoutSizes LinearLayout::wishOf(const SceneObject& child, Axis axis) const {
  LayoutSizes wish = SizesOf(child, axis);
  // Expanding gives a child a share of at least 1; a larger share of its own is kept.
  if (axis == Axis::Horizontal ? expandWidth : expandHeight) wish.flexible = std::max(wish.flexible, 1.0f);
  const float own = RectOf(child).Size()[static_cast<int>(axis)];
  // The current size serves as minimum and preferred size, so such a child neither shrinks nor
  // grows.
  if (wish.preferred < 0 && wish.flexible <= 0) return {own, own, 0};
  // Negative values mean "no wish" and would distort the sums, so they become 0.
  return {std::max(wish.min, 0.0f), std::max(wish.preferred, 0.0f), std::max(wish.flexible, 0.0f)};
}

// Sizes add up along the direction of the line; across it, the largest child decides.
LayoutSizes LinearLayout::measure(Axis axis) {
  LayoutSizes total{0, 0, 0};
  for (const SceneObject* child : children()) {
    const LayoutSizes wish = wishOf(*child, axis);
    if (axis == direction) {
      total = {total.min + wish.min, total.preferred + wish.preferred, total.flexible + wish.flexible};
    } else {
      total = {std::max(total.min, wish.min), std::max(total.preferred, wish.preferred),
               std::max(total.flexible, wish.flexible)};
    }
  }
  float around = paddingAlong(axis);
  // Without the check for an empty list, the unsigned size() - 1 would wrap around to a huge
  // number.
  if (axis == direction && !children().empty()) around += spacing * static_cast<float>(children().size() - 1);
  return {total.min + around, total.preferred + around, total.flexible > 0 ? total.flexible : -1};
}

void LinearLayout::arrange(Axis axis) { axis == direction ? arrangeInLine(axis) : arrangeAcross(axis); }

// Children get their preferred sizes if there is room, and flexible ones divide the rest: with 100
// left over and shares of 1 and 3, they grow by 25 and 75. If room is short, all shrink by the
// same proportion. Two children with minimum 50 and preferred size 100 in a room of 150 have an
// `ease` of 0.5 and get 75 each.
void LinearLayout::arrangeInLine(Axis axis) {
  if (children().empty()) return;
  const float gaps = spacing * static_cast<float>(children().size() - 1);
  LayoutSizes total{0, 0, 0};
  for (const SceneObject* child : children()) {
    const LayoutSizes wish = wishOf(*child, axis);
    total = {total.min + wish.min, total.preferred + wish.preferred, total.flexible + wish.flexible};
  }
  const float room = RectOf(*this).Size()[static_cast<int>(axis)] - paddingAlong(axis) - gaps;
  const float left = std::max(room - total.preferred, 0.0f);
  // 0 if all children have their minimum size, 1 if they have their preferred size.
  const float ease =
      total.preferred > total.min ? std::clamp((room - total.min) / (total.preferred - total.min), 0.0f, 1.0f) : 1;
  // If flexible children fill the line, or if it is too short, the content counts as exactly as
  // long as the room, so the alignment has no effect. Children that don't fit even at their
  // minimum sizes therefore run over the far end.
  float offset =
      startOffset(axis, total.flexible > 0 && left > 0 ? room + gaps : std::min(total.preferred, room) + gaps);
  for (SceneObject* child : children()) {
    const LayoutSizes wish = wishOf(*child, axis);
    float size = std::lerp(wish.min, wish.preferred, ease);
    if (total.flexible > 0) size += left * wish.flexible / total.flexible;
    place(*child, axis, offset, size);
    offset += size + spacing;
  }
}

// A flexible child fills the room; another one gets at most its preferred size. With minimum 20
// and preferred size 50, a room of 80 gives 50, a room of 30 gives 30, and a room of 10 gives 20,
// which overflows. std::clamp needs minimum <= preferred, which SizesOf() ensures.
void LinearLayout::arrangeAcross(Axis axis) {
  const float room = RectOf(*this).Size()[static_cast<int>(axis)] - paddingAlong(axis);
  for (SceneObject* child : children()) {
    const LayoutSizes wish = wishOf(*child, axis);
    const float size = wish.flexible > 0 ? std::max(room, wish.min) : std::clamp(room, wish.min, wish.preferred);
    place(*child, axis, startOffset(axis, size), size);
  }
}

void GridLayout::watch(Fingerprint& print) {
  LayoutGroup::watch(print);
  print << cellSize << spacing << columns;
}

int GridLayout::columnCount() {
  constexpr int most = 10'000;
  if (columns > 0) return std::min(columns, most);
  // The last column needs no gap after it, so one gap is added to the room before dividing. A
  // width of 320 with cells of 100 and gaps of 10 gives 330 / 110 = 3 columns.
  const float room = RectOf(*this).Size().x - paddingAlong(Axis::Horizontal) + spacing.x;
  // The small addition keeps a column that fits exactly from being lost to rounding.
  const float fitting = room / (cellSize.x + spacing.x) + 0.001f;
  // The limit is applied before the conversion, because a cell and gap of 0 make `fitting`
  // infinite, which an int can't hold.
  return fitting >= 1 ? static_cast<int>(std::min(fitting, float{most})) : 1;
}

float GridLayout::extent(int cells, Axis axis) const {
  const int along = static_cast<int>(axis);
  return static_cast<float>(cells) * (cellSize[along] + spacing[along]) - (cells > 0 ? spacing[along] : 0);
}

LayoutSizes GridLayout::measure(Axis axis) {
  const int count = static_cast<int>(children().size());
  if (axis == Axis::Vertical) {
    // Rounds up to whole rows: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
    const float height = extent((count + columnCount() - 1) / columnCount(), axis) + paddingAlong(axis);
    return {height, height, -1};
  }
  // Without a fixed number of columns, the grid prefers to be about square, such as 3 columns for
  // 7 children, but can shrink to one column.
  const int wanted = columns > 0 ? columns : static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
  return {extent(columns > 0 ? columns : 1, axis) + paddingAlong(axis), extent(wanted, axis) + paddingAlong(axis), -1};
}

void GridLayout::arrange(Axis axis) {
  const int count = static_cast<int>(children().size());
  // Only columns in use count for the alignment, so 2 children in a grid of 5 columns are centered
  // as a block of 2.
  const int wide = std::min(columnCount(), count);
  const int high = count ? (count + columnCount() - 1) / columnCount() : 0;
  const int along = static_cast<int>(axis);
  const float start = startOffset(axis, extent(axis == Axis::Horizontal ? wide : high, axis));
  for (int i = 0; i < count; ++i) {
    const int cell = axis == Axis::Horizontal ? i % columnCount() : i / columnCount();
    place(*children()[i], axis, start + static_cast<float>(cell) * (cellSize[along] + spacing[along]), cellSize[along]);
  }
}

void ZipperLayout::watch(Fingerprint& print) {
  LayoutGroup::watch(print);
  print << rowHeight << staggerSize << beginStaggered;
}

// A child that asks for no width counts with its current one.
float ZipperLayout::widthOf(const SceneObject& child) {
  const float preferred = SizesOf(child, Axis::Horizontal).preferred;
  return preferred < 0 ? RectOf(child).Size().x : preferred;
}

float ZipperLayout::extent(Axis axis) const {
  // Both rows count even if a single child leaves one of them empty.
  if (axis == Axis::Vertical) return 2 * rowHeight + staggerSize.y;
  float total = children().empty() ? 0 : staggerSize.x * static_cast<float>(children().size() - 1);
  for (const SceneObject* child : children()) total += widthOf(*child);
  return total;
}

LayoutSizes ZipperLayout::measure(Axis axis) {
  const float size = extent(axis) + paddingAlong(axis);
  return {size, size, -1};
}

void ZipperLayout::arrange(Axis axis) {
  float offset = startOffset(axis, extent(axis));
  for (std::size_t i = 0; i < children().size(); ++i) {
    SceneObject& child = *children()[i];
    if (axis == Axis::Vertical) {
      // By default the children with odd indexes are higher, so the first one stands in the lower
      // row. With a row height of 100 and a vertical gap of -20, the lower row begins 80 below the
      // upper one.
      const bool isHigher = (i % 2 == 1) != beginStaggered;
      place(child, axis, isHigher ? offset : offset + rowHeight + staggerSize.y);
    } else {
      place(child, axis, offset);
      offset += widthOf(child) + staggerSize.x;
    }
  }
}

DESCRIBE_RECORD(ZipperLayout, LayoutGroup, MEMBER(rowHeight, "rowHeight"), MEMBER(staggerSize, "staggerSize"),
                MEMBER(beginStaggered, "beginStaggered"))
DESCRIBE_RECORD(LinearLayout, LayoutGroup, MEMBER(spacing, "spacing"), MEMBER(expandWidth, "expandWidth"),
                MEMBER(expandHeight, "expandHeight"))
DESCRIBE_RECORD(HorizontalLayout, LinearLayout)
DESCRIBE_RECORD(VerticalLayout, LinearLayout)
DESCRIBE_RECORD(GridLayout, LayoutGroup, MEMBER(cellSize, "cellSize"), MEMBER(spacing, "spacing"),
                MEMBER(columns, "columns"))

}  // namespace platform
