#pragma once

#include "framework/ui/paths/path_animator.h"

namespace framework::ui {

// On a path or a path animator, which moves a camera on its rail: keeps that at the place nearest to the target, and
// takes the short way there over the seam of a loop.
class PathMirrelFollower final : public Component {
 public:
  Ref<SceneObject> target;
  // How many places of the path are compared.
  int precision = 1000;
  // Looks again, more closely, around the best of them.
  bool accurate = false;
  // Goes only to waypoints.
  bool waypointsOnly = false;
  // Goes this part of the way in each frame, or else all of it.
  bool lerpPosition = true;
  float lerpFactor = 0.1f;

  float CurrentPos() const;
  void SetCurrentPos(float pos);
  PathMirrel* Path() const;
  // In the world.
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
