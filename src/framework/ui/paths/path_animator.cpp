/*
 * Moves an object along a path. Each step turns elapsed time into a change of currentPos, then
 * UpdateTarget() poses the object and reads the velocity for the next step. currentPos,
 * lastVelocity and lastPassedWaypoint carry the state between steps.
 */
#include "framework/ui/paths/path_animator.h"

#include <cmath>

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace framework::ui {

// Keeps a Play() that came before the start, even without autoStart.
void PathMirrelAnimator::onStart() { playing |= autoStart; }

void PathMirrelAnimator::Play() {
  if (!hasWay()) return;
  playing = true;
  lastVelocity = pathMirrel->waypoints.front().velocity;
}

void PathMirrelAnimator::Stop() {
  currentPos = 0;
  playing = false;
  // Calls show() directly, so going back to the start raises no waypoint events.
  if (hasWay()) show(pathMirrel->PoseAt(0));
}

void PathMirrelAnimator::onUpdate() {
  if (updateMode == PathUpdateMode::OnUpdate) return advance(Clock::Main().DeltaTime());
  for (int due = steps.Take(); due > 0; --due) advance(FixedTimestep::Seconds);
}

void PathMirrelAnimator::advance(double seconds) {
  if (!playing || !hasWay()) return;
  currentPos += velocityBias * 0.5f * lastVelocity * static_cast<float>(seconds);
  if (pathMirrel->loop) {
    // Wraps in both directions: 1.2 becomes 0.2, and -0.1 becomes 0.9.
    currentPos -= std::floor(currentPos);
  } else if (currentPos >= 1 || currentPos < 0) {
    // The comparison gives 1 past the end and 0 before the start. UpdateTarget() still runs below,
    // so the object reaches that end exactly.
    currentPos = currentPos >= 1;
    playing = false;
  }
  UpdateTarget();
}

void PathMirrelAnimator::UpdateTarget() {
  if (!hasWay()) return;
  PathPose pose = pathMirrel->PoseAt(currentPos);
  if (globalFollowPath) {
    pose.rotation = pathMirrel->GetFaceForwardForPos(currentPos);
  } else if (globalLookAt) {
    pose.rotation = pathMirrel->Curve().LookingAt(*globalLookAt, pose.position);
  }
  show(pose);

  lastVelocity = pathMirrel->VelocityAt(currentPos);
  const int waypoint = pathMirrel->WaypointAt(currentPos);
  // The new waypoint is stored before the events are raised, so each change raises them once, even
  // if a handler calls UpdateTarget() again.
  if (std::exchange(lastPassedWaypoint, waypoint) == waypoint) return;
  waypointChanged.Raise(waypoint);
  pathMirrel->waypoints[waypoint].reached.Raise();
}

// Poses are relative to the path's object, so they are converted to the world here.
void PathMirrelAnimator::show(const PathPose& pose) {
  Transform& path = TransformOf(*pathMirrel);
  if (!disablePosition) TransformOf(*this).SetPosition(path.PointToWorld(pose.position));
  if (!disableOrientation) TransformOf(*this).SetRotation(path.Rotation() * pose.rotation);
}

DESCRIBE_RECORD(PathMirrelAnimator, void, MEMBER(pathMirrel, "pathMirrel"), MEMBER(updateMode, "updateMode"),
                MEMBER(autoStart, "autoStart"), MEMBER(velocityBias, "velocityBias"), MEMBER(currentPos, "currentPos"),
                MEMBER(globalFollowPath, "globalFollowPath"), MEMBER(globalLookAt, "globalLookAt"),
                MEMBER(disablePosition, "disablePosition"), MEMBER(disableOrientation, "disableOrientation"),
                MEMBER(waypointChanged, "waypointChanged"), OPERATION(Play, "Play"), OPERATION(Pause, "Pause"),
                OPERATION(Rewind, "Rewind"), OPERATION(Stop, "Stop"))

}  // namespace framework::ui
