/*
 * Raises the column count until the slots fit, and scales the grid by the inverse ratio, so that
 * its width stays the same.
 */
#include "client/match/layouts/shrinking_grid.h"

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/layout_groups.h"

namespace client::match {

void ShrinkingGridLayout::showSlots(std::size_t count) {
  OnDemandSlottedLayout::showSlots(count);
  int across = columns;
  // With 4 columns, 2.5 rows and 11 slots, 4 across give 8 places and 5 across give 15, so the
  // scale becomes 0.8.
  const auto scale = [&] { return static_cast<float>(columns) / static_cast<float>(across); };
  while (across * static_cast<int>(rows / scale() + 0.01f) < static_cast<int>(count)) ++across;

  SceneObject& grid = *slotPrototype->Parent();
  OrThrow(grid.Find<GridLayout>()).columns = across;
  TransformOf(grid).SetLocalScale(vec3(scale(), scale(), 1));
}

DESCRIBE_RECORD(ShrinkingGridLayout, OnDemandSlottedLayout, MEMBER(columns, "columns"), MEMBER(rows, "rows"))

}  // namespace client::match
