#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "platform/geometry.h"

namespace runtime {
class SceneObject;
}

namespace client::core {

// A direction along an axis, or Fixed for no direction.
VORN_ENUM(Direction, Fixed, Positive, Negative);

struct Direction3 {
  Direction X = Direction::Fixed, Y = Direction::Fixed, Z = Direction::Fixed;

  // Returns 1 for Positive, -1 for Negative and 0 for Fixed, on each axis.
  vec3 ToScaler() const;

  RECORD(Direction3);
};

// Returns the position, relative to an anchor point, at which an object with this box touches the point. On each axis,
// `direction` says on which side of the point the box lies. If it is Fixed for an axis, the box is centered on the
// point.
vec3 LocalPositionRelativeToAnchor(const Bounds& box, const Direction3& direction);

// Turns the object about `planeNormal` until it faces `directionToFace`. `originalFacing` is where it faces without any
// rotation.
void FaceAlongPlane(const SceneObject& object, vec3 directionToFace, vec3 originalFacing = {0, 1, 0},
                    vec3 planeNormal = {0, 0, 1});

}  // namespace client::core
