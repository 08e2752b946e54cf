/*
 * Works out in screen pixels where a tooltip belongs, then converts the result to canvas units to
 * move its rectangle. Place() measures the tooltip and passes its size to GetPosition(), which
 * builds a candidate area beside the source and fits it into the visible borders. anchorFor()
 * combines a side with the vertical setting to give the anchor for each candidate on a side.
 */
#include "client/ui/tooltips/tooltip_positioner.h"

#include "client/core/scene/or_throw.h"
#include "client/ui/layout/canvas_space.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

vec2 DefaultTooltipPositioner::GetPosition(const TooltipSource& source, vec2 size) const {
  const ScreenRect about = UGUIUtil::GetVisibleScreenRect(source.Bounds());
  const ScreenRect seen = OrThrow(Object().Find<ComponentScreenBorders>()).Rect();
  // The anchoring helper yields a center, so half the size goes to each side of it: center (300,
  // 200) and size (100, 40) give corners (250, 180) and (350, 220).
  const auto areaAt = [&](RectAlignmentAnchor::Anchor anchor) {
    const vec2 centre = RectAlignmentAnchor::CenterBeside(about, size, anchor, PaddingInches);
    return ScreenRect::Between(centre - size / 2.0f, centre + size / 2.0f);
  };
  const auto areaOn = [&](HorizontalBehaviour side) { return areaAt(anchorFor(side)); };
  if (source.Object().Find<TooltipAbove>())
    return UGUIUtil::PositionRectWithinRect(areaAt(RectAlignmentAnchor::Anchor::TopCenter), seen);

  ScreenRect area = areaOn(Horizontal);
  // Only horizontal overflow makes the tooltip change sides; vertical overflow is left to the
  // final fitting. The other side isn't tested, so if both are too narrow, the second one is
  // fitted into the borders.
  if (UGUIUtil::GetScreenRectOutOfBoundsDimensions(area, seen, true).x != 0)
    area = areaOn(Horizontal == HorizontalBehaviour::PreferRight ? HorizontalBehaviour::PreferLeft
                                                                 : HorizontalBehaviour::PreferRight);
  return UGUIUtil::PositionRectWithinRect(area, seen);
}

void DefaultTooltipPositioner::Place(const SceneObject& tooltip, const TooltipSource& source) const {
  Canvas& canvas = OrThrow(CanvasOf(Object()));
  const vec2 size = RectOf(tooltip).Size();
  const vec2 centre = GetPosition(source, UGUIUtil::CanvasVectorToScreenVector(size, canvas));
  RectOf(tooltip).Place(vec2(0.5f), vec2(0.5f), UGUIUtil::ScreenPointToCanvasPoint(centre, canvas), size);
}

RectAlignmentAnchor::Anchor DefaultTooltipPositioner::anchorFor(HorizontalBehaviour side) const {
  using enum RectAlignmentAnchor::Anchor;
  const bool right = side == HorizontalBehaviour::PreferRight;
  switch (Vertical) {
    case VerticalBehaviour::AlignTopEdges:
      return right ? RightAlignTopEdges : LeftAlignTopEdges;
    case VerticalBehaviour::AlignBottomEdges:
      return right ? RightAlignBottomEdges : LeftAlignBottomEdges;
    case VerticalBehaviour::Center:
      // Center shares the return below the switch, which covers both sides.
      break;
  }
  return right ? RightCenter : LeftCenter;
}

DESCRIBE_RECORD(DefaultTooltipPositioner, void, MEMBER(PaddingInches, "paddingInches"),
                MEMBER(Horizontal, "horizontal"), MEMBER(Vertical, "vertical"))

}  // namespace client::ui
