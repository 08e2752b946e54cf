/*
 * Holds a body on a path in fixed steps: each one moves the object to the nearest sampled
 * position, then removes the velocity across the path.
 */
#include "framework/ui/paths/path_joint.h"

#include <glm/geometric.hpp>

#include "client/core/scene/or_throw.h"
#include "framework/ui/paths/nearest.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {

void PathMirrelJoint::onUpdate() {
  // Taken before the check, so that due steps are used up even while there is no path.
  const int due = steps.Take();
  if (!connectedPath || connectedPath->waypoints.empty()) return;
  for (int i = 0; i < due; ++i) hold(OrThrow(Object().Find<Body>()));
}

void PathMirrelJoint::hold(Body& body) {
  PathMirrel& path = *connectedPath;
  Transform& own = TransformOf(*this);
  // The default precisions compare 100 + 2 * 200 = 500 positions in each step.
  const float pos = NearestOnPath(path, own.Position(), precision1, precision2);
  own.SetPosition(PlaceOnPath(path, pos));
  if (followPathOrientation && !path.disableOrientation) own.SetRotation(path.WorldPoseAt(pos).rotation);

  // The direction along the path. Its length is the scale of the path's object.
  Transform& space = TransformOf(path);
  // Subtracting the origin turns the converted point into a direction.
  const vec3 axis = space.PointToWorld(path.GetFaceForwardForPos(pos) * vec3(0, 0, 1)) - space.Position();
  // With the axis (0, 0, 1), a velocity of (3, 0, 4) becomes (0, 0, 4).
  body.velocity = axis * glm::dot(body.velocity, axis);
  if (motor) body.AddForce(axis * static_cast<float>(motorForce));
}

DESCRIBE_RECORD(PathMirrelJoint, void, MEMBER(connectedPath, "connectedPath"), MEMBER(precision1, "precision1"),
                MEMBER(precision2, "precision2"), MEMBER(followPathOrientation, "followPathOrientation"),
                MEMBER(motor, "motor"), MEMBER(motorForce, "motorForce"))

}  // namespace framework::ui
