/*
 * Finds the position nearest to the target in each update, goes part of the way there and stores
 * the result in the PathMirrel or the PathMirrelAnimator. Path(), CurrentPos() and SetCurrentPos()
 * hide which of the two is used.
 */
#include "framework/ui/paths/path_follower.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "framework/ui/paths/nearest.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {

// The animator is looked up only if there is no path, so at most one of the two is set.
void PathMirrelFollower::onAwake() {
  path = Object().Find<PathMirrel>();
  if (!path) animator = Object().Find<PathMirrelAnimator>();
}

PathMirrel* PathMirrelFollower::Path() const { return animator ? animator->pathMirrel.Get() : path.Get(); }

float PathMirrelFollower::CurrentPos() const { return path ? path->CurrentPos() : animator ? animator->currentPos : 0; }

void PathMirrelFollower::SetCurrentPos(float pos) {
  if (path) path->SetCurrentPos(pos);
  if (!animator) return;
  animator->currentPos = pos;
  animator->UpdateTarget();
}

vec3 PathMirrelFollower::GetPositionForPos(float pos) const {
  return Path() ? PlaceOnPath(*Path(), pos) : TransformOf(*this).Position();
}

// Needs a path with at least one waypoint, which onUpdate() checks first.
float PathMirrelFollower::nearestWaypoint(vec3 place) const {
  const std::vector<Waypoint>& waypoints = Path()->waypoints;
  const auto nearest = std::ranges::min_element(waypoints, {}, [&](const Waypoint& each) {
    return glm::distance(TransformOf(*Path()).PointToWorld(each.position), place);
  });
  return Path()->PosOfWaypoint(static_cast<int>(nearest - waypoints.begin()));
}

void PathMirrelFollower::onUpdate() {
  PathMirrel* const rail = Path();
  if (!rail || rail->waypoints.empty()) return;
  // Without a target, the follower returns to the start.
  float pos = 0;
  if (target) {
    const vec3 place = TransformOf(*target).Position();
    pos = waypointsOnly ? nearestWaypoint(place) : NearestOnPath(*rail, place, precision, accurate ? 100 : 0);
  }
  const float now = CurrentPos();
  // Shifts the goal by whole laps to within half a lap. From 0.95 to 0.05, the goal becomes 1.05,
  // and a tenth of the way leads to 0.96.
  if (rail->loop) pos -= std::round(pos - now);
  if (lerpPosition) pos = std::lerp(now, pos, std::clamp(lerpFactor, 0.0f, 1.0f));
  // Exactly 1 is kept, as wrapping would turn the end into the start.
  SetCurrentPos(pos > 1 || pos < 0 ? pos - std::floor(pos) : pos);
}

DESCRIBE_RECORD(PathMirrelFollower, void, MEMBER(target, "target"), MEMBER(precision, "precision"),
                MEMBER(accurate, "accurate"), MEMBER(waypointsOnly, "waypointsOnly"),
                MEMBER(lerpPosition, "lerpPosition"), MEMBER(lerpFactor, "lerpFactor"))

}  // namespace framework::ui
