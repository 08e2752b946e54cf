#pragma once

#include "framework/ui/paths/path_animator.h"

namespace framework::ui {

// Moves along a path to the position that is nearest to `target`, like a camera on a rail. Sets the position of the
// PathMirrel or PathMirrelAnimator on its object. On a loop, it takes the shorter way, even across the start.
class PathMirrelFollower final : public Component {
 public:
  Ref<SceneObject> target;
  // How many positions on the path are compared to find the nearest one.
  int precision = 1000;
  // Whether to compare more positions around the nearest one.
  bool accurate = false;
  // Whether to move to the waypoint nearest to `target` instead of the nearest position.
  bool waypointsOnly = false;
  // Each frame covers the fraction `lerpFactor` of the way to the new position or, without `lerpPosition`, the whole
  // way.
  bool lerpPosition = true;
  float lerpFactor = 0.1f;

  float CurrentPos() const;
  void SetCurrentPos(float pos);
  PathMirrel* Path() const;
  // These return points in world coordinates.
  vec3 PointOfView() const { return GetPositionForPos(CurrentPos()); }
  vec3 GetPositionForPos(float pos) const;

  RECORD(PathMirrelFollower);

 private:
  void onAwake() override;
  void onUpdate() override;
  float nearestWaypoint(vec3 place) const;

  Ref<PathMirrel> path;
  Ref<PathMirrelAnimator> animator;
};

}  // namespace framework::ui
