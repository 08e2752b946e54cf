#pragma once

#include "client/core/screen/anchoring.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "foundation/util/enum_names.h"

namespace client::ui {

VORN_ENUM(HorizontalBehaviour, PreferRight, PreferLeft);
VORN_ENUM(VerticalBehaviour, Center, AlignTopEdges, AlignBottomEdges);

// Places a tooltip beside what it explains: on the preferred side, or on the other side if there isn't enough room. The
// tooltip stays within the area of the ComponentScreenBorders, a component on the same object as this one.
class DefaultTooltipPositioner final : public Component {
 public:
  float PaddingInches = 0;
  HorizontalBehaviour Horizontal = HorizontalBehaviour::PreferRight;
  VerticalBehaviour Vertical = VerticalBehaviour::Center;

  // Returns where the center of a tooltip of this size belongs. The size and the result are in pixels.
  vec2 GetPosition(const TooltipSource& source, vec2 size) const;
  // Moves a tooltip, which must be a child of this canvas, to its place.
  void Place(const SceneObject& tooltip, const TooltipSource& source) const;

  RECORD(DefaultTooltipPositioner);

 private:
  RectAlignmentAnchor::Anchor anchorFor(HorizontalBehaviour side) const;
};

}  // namespace client::ui
