#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Plays an object along a path that lies elsewhere, in 2 / velocityBias seconds at speed 1. The path can be anybody's:
// only its shape counts.
class PathMirrelAnimator final : public Component {
 public:
  Ref<PathMirrel> pathMirrel;
  PathUpdateMode updateMode = PathUpdateMode::OnUpdate;
  bool autoStart = true;
  float velocityBias = 1;
  float currentPos = 0;
  // In place of the path's own rotations.
  bool globalFollowPath = false;
  Ref<SceneObject> globalLookAt;
  bool disablePosition = false;
  bool disableOrientation = false;

  SceneEvent<int> waypointChanged;

  void Play();
  void Pause() { playing = false; }
  void Rewind() { currentPos = 0; }
  void Stop();
  // Shows where it is.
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
