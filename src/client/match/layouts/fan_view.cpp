#include "client/match/layouts/fan_view.h"

#include <algorithm>
#include <cmath>

#include "foundation/json/json.h"

namespace client::match {

LocalTransform FanView::PlaceOf(int slot, int count) const {
  const float fromMiddle = static_cast<float>(slot) - static_cast<float>(count - 1) / 2;
  const float angle = fromMiddle * std::min(unitSpacing, maxArea / static_cast<float>(count)) / positionRadius;
  return {.position = {positionRadius * std::sin(angle), positionRadius * (std::cos(angle) - 1), fromMiddle * zSpacing},
          .rotation = glm::angleAxis(fromMiddle * rotationSpacing / rotationRadius, vec3(0, 0, -1))};
}

DESCRIBE_RECORD(FanView, ContainerView, MEMBER(unitSpacing, "unitSpacing"), MEMBER(maxArea, "maxArea"),
                MEMBER(positionRadius, "positionRadius"), MEMBER(zSpacing, "zSpacing"),
                MEMBER(rotationSpacing, "rotationSpacing"), MEMBER(rotationRadius, "rotationRadius"))

}  // namespace client::match
