#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "platform/geometry.h"

namespace runtime {
class SceneObject;
}

namespace client::core {

// One way along an axis, the other, or neither.
VORN_ENUM(Direction, Fixed, Positive, Negative);

struct Direction3 {
  Direction X = Direction::Fixed, Y = Direction::Fixed, Z = Direction::Fixed;

  // 1 for the positive way, -1 for the negative one.
  vec3 ToScaler() const;

  RECORD(Direction3);
};

// Where something with this box stands beside a point: on each axis it touches the point from that side, or has it in
// its middle.
vec3 LocalPositionRelativeToAnchor(const Bounds& box, const Direction3& direction);

// Turns an object, which faces `originalFacing` when it isn't turned, to face another way: about an axis that stands on
// the plane of both.
void FaceAlongPlane(const SceneObject& object, vec3 directionToFace, vec3 originalFacing = {0, 1, 0},
                    vec3 planeNormal = {0, 0, 1});

}  // namespace client::core
