#include "client/match/layouts/fan_view.h"

#include <algorithm>
#include <cmath>

#include "foundation/json/json.h"

namespace client::match {

LocalTransform FanView::PlaceOf(int slot, int count) const {
  const int columns = rowLength > 0 && count > rowLength ? std::max(rowLength, (count + 1) / 2) : count;
  const bool isInSecondRow = columns < count && slot >= columns;
  const float fromMiddle =
      static_cast<float>(isInSecondRow ? slot - columns : slot) - static_cast<float>(columns - 1) / 2;
  float spacing = std::min(unitSpacing, maxArea / static_cast<float>(columns));
  if (maxSpan > 0 && columns > 1) spacing = std::min(spacing, maxSpan / static_cast<float>(columns - 1));
  const float angle = fromMiddle * spacing / positionRadius;
  const float height = positionRadius * (std::cos(angle) - 1) - (isInSecondRow ? rowStep : 0);
  return {.position = {positionRadius * std::sin(angle), height, fromMiddle * zSpacing},
          .rotation = glm::angleAxis(fromMiddle * rotationSpacing / rotationRadius, vec3(0, 0, -1))};
}

DESCRIBE_RECORD(FanView, ContainerView, MEMBER(unitSpacing, "unitSpacing"), MEMBER(maxArea, "maxArea"),
                MEMBER(maxSpan, "maxSpan"), MEMBER(rowLength, "rowLength"), MEMBER(rowStep, "rowStep"),
                MEMBER(positionRadius, "positionRadius"), MEMBER(zSpacing, "zSpacing"),
                MEMBER(rotationSpacing, "rotationSpacing"), MEMBER(rotationRadius, "rotationRadius"))

}  // namespace client::match
