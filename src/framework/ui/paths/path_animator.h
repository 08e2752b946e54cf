#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Moves its object along another object's path. If all waypoints have a `velocity` of 1, this takes 2 / velocityBias
// seconds. Several objects can move along the same path.
class PathMirrelAnimator final : public Component {
 public:
  Ref<PathMirrel> pathMirrel;
  PathUpdateMode updateMode = PathUpdateMode::OnUpdate;
  bool autoStart = true;
  float velocityBias = 1;
  float currentPos = 0;
  // The object has the rotation that PathMirrel::PoseAt() returns, unless it faces along the path (`globalFollowPath`)
  // or towards `globalLookAt`.
  bool globalFollowPath = false;
  Ref<SceneObject> globalLookAt;
  bool disablePosition = false;
  bool disableOrientation = false;

  SceneEvent<int> waypointChanged;

  void Play();
  void Pause() { playing = false; }
  void Rewind() { currentPos = 0; }
  void Stop();
  // Moves the object to `currentPos`, and raises the events of a waypoint that it has reached.
  void UpdateTarget();

  RECORD(PathMirrelAnimator);

 private:
  void onStart() override;
  void onUpdate() override;
  void advance(double seconds);
  void show(const PathPose& pose);
  bool hasWay() const { return pathMirrel && !pathMirrel->waypoints.empty(); }

  bool playing = false;
  int lastPassedWaypoint = -1;
  float lastVelocity = 1;
  FixedTimestep steps;
};

}  // namespace framework::ui
