#include "client/match/layouts/fan_view.h"

#include <algorithm>
#include <cmath>

#include "foundation/json/json.h"

namespace client::match {

LocalTransform FanView::PlaceOf(int slot, int count) const {
  const float fromMiddle = static_cast<float>(slot) - static_cast<float>(count - 1) / 2;
  float spacing = std::min(unitSpacing, maxArea / static_cast<float>(count));
  if (maxSpan > 0 && count > 1) spacing = std::min(spacing, maxSpan / static_cast<float>(count - 1));
  const float angle = fromMiddle * spacing / positionRadius;
  const float height = positionRadius * (std::cos(angle) - 1);
  return {.position = {positionRadius * std::sin(angle), height, fromMiddle * zSpacing},
          .rotation = glm::angleAxis(fromMiddle * rotationSpacing / rotationRadius, vec3(0, 0, -1))};
}

DESCRIBE_RECORD(FanView, ContainerView, MEMBER(unitSpacing, "unitSpacing"), MEMBER(maxArea, "maxArea"),
                MEMBER(maxSpan, "maxSpan"), MEMBER(positionRadius, "positionRadius"), MEMBER(zSpacing, "zSpacing"),
                MEMBER(rotationSpacing, "rotationSpacing"), MEMBER(rotationRadius, "rotationRadius"))

}  // namespace client::match
