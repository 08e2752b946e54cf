#pragma once

#include "client/core/screen/anchoring.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "foundation/util/enum_names.h"

namespace client::ui {

VORN_ENUM(HorizontalBehaviour, PreferRight, PreferLeft);
VORN_ENUM(VerticalBehaviour, Center, AlignTopEdges, AlignBottomEdges);

// Finds the place of a tooltip beside its source: on the preferred side, or else on the other one, and in any case
// within the ComponentScreenBorders on its object.
class DefaultTooltipPositioner final : public Component {
 public:
  float PaddingInches = 0;
  HorizontalBehaviour Horizontal = HorizontalBehaviour::PreferRight;
  VerticalBehaviour Vertical = VerticalBehaviour::Center;

  // The centre for a box of this size. Both are in pixels.
  vec2 GetPosition(const TooltipSource& source, vec2 size) const;
  // Puts a child of this canvas there.
  void Place(const SceneObject& tooltip, const TooltipSource& source) const;

  RECORD(DefaultTooltipPositioner);

 private:
  RectAlignmentAnchor::Anchor anchorFor(HorizontalBehaviour side) const;
};

}  // namespace client::ui
