#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/ui/moves/path_animator.h"
#include "client/ui/paths/waypoints.h"
#include "platform/animation/body.h"
#include "platform/animation/curve.h"

namespace client::ui {

class FXUnit;

// How the `scaleCurve` of a PathMirrel changes the scale of the moving object. With Lerp, the curve's value is the
// progress from the first scale (0) to the last (1). With Multiply, the scale changes evenly from the first to the
// last, and is multiplied by the curve's value.
VORN_ENUM(ScaleCurveMode, Lerp, Multiply);

// OnFixedUpdate uses equal steps of time, whatever the frame rate.
VORN_ENUM(PathUpdateMode, OnUpdate, OnFixedUpdate);

struct PathPose {
  vec3 position{0};
  quat rotation = NoRotation;
};

// Moves a unit, or any other object, along a curve through waypoints. If all waypoints have a `velocity` of 1, this
// takes 2 / velocityBias seconds.
//
// For a unit, the path's object is placed where the unit starts, with its z axis towards the destination. Then the
// waypoints are adapted to the destination, and again whenever the destination moves:
// - With a `weight` of 0, a waypoint stays where it is. With 1, it is moved to the destination. Each axis has its own
//   weight.
// - With a `rotationWeight` of 0, a waypoint keeps its rotation. With 1, it gets the rotation of the destination, and
//   with -1 that of the start.
class PathMirrel : public PathAnimator {
 public:
  std::vector<Waypoint> waypoints;
  bool loop = false;
  float velocityBias = 0.1f;
  PathUpdateMode updateMode = PathUpdateMode::OnUpdate;
  // The path position, from 0 to 1, at which the code that waits for the move may continue.
  float unblockTime = 1;
  // If set, path positions are fractions of the path's length, which is measured with `samplesNum` samples.
  bool presampledPath = false;
  int samplesNum = 100;

  // By default, the waypoints determine the rotation of the moving object. If `globalFollowPath` is true, it faces in
  // the direction of the path instead. Otherwise, if `globalLookAt` is set, it faces that object.
  bool globalFollowPath = false;
  float globalFollowPathBias = 0.001f;
  Ref<SceneObject> globalLookAt;
  // Its value at a path position determines the scale there: see ScaleCurveMode. Without keys, the value is the path
  // position itself.
  Curve scaleCurve;
  ScaleCurveMode scaleCurveMode = ScaleCurveMode::Lerp;

  // The next four members are only for paths that don't belong to a move. Such a path moves `target` instead of a unit.
  Ref<SceneObject> target;
  bool autoStart = false;
  bool disablePosition = false;
  bool disableOrientation = false;

  SceneEvent<int> waypointChanged;
  SceneEvent<> onComplete;

  // Starts or continues the path, and makes the next step at once. A path without waypoints ends immediately.
  void Play() override;
  void Pause() { playing = false; }
  // Returns to the start, without raising events.
  void Stop();
  // Sets the path position to 0. The moving object stays where it is until the next step.
  void Rewind() { currentPos = 0; }
  float CurrentPos() const { return currentPos; }
  // Goes to this position at once, and raises the events of the waypoints that are reached.
  void SetCurrentPos(float pos);

  // These functions only calculate, and move nothing. The path needs at least one waypoint. PoseAt() returns a pose in
  // the path's space.
  WaypointCurve Curve() const { return {waypoints, loop, &Object()}; }
  PathPose PoseAt(float pos);
  PathPose WorldPoseAt(float pos);
  // Returns the rotation along the path at `pos`, in the path's space.
  quat GetFaceForwardForPos(float pos) { return Curve().FaceForwardAt(onCurve(pos), globalFollowPathBias); }
  float VelocityAt(float pos) { return Curve().VelocityAt(onCurve(pos)); }
  // Returns the index of the last waypoint at or before the path position `pos`.
  int WaypointAt(float pos) { return Curve().WaypointAt(onCurve(pos)); }
  // Returns the path position of a waypoint.
  float PosOfWaypoint(int index);

  RECORD(PathMirrel);

 protected:
  void initWithContext() override;
  // Called when a move begins. Places the path's own object, to which the waypoints are relative.
  virtual void placeSelf();
  // Adapts `waypoint` to the move. `authored` is its original state, and `end` is the destination in the path's space.
  virtual void fit(Waypoint& waypoint, const Waypoint& authored, vec3 end) const;
  virtual bool followsDestination() const { return true; }
  virtual vec3 scaleAt(float pos) const;

  GlobalTransform start;
  GlobalTransform dest;

 private:
  void onStart() override;
  void onUpdate() override;
  void advance(double seconds);
  void fitAll();
  // Moves the unit, or `target` if the path doesn't belong to a move, to the path position `currentPos`. Returns
  // onCurve(currentPos).
  float place();
  // If `presampledPath` is set, converts `pos`, a fraction of the path's length, to a position on the WaypointCurve.
  // There, each segment between two waypoints takes up an equal part of the range from 0 to 1, whatever its length.
  // Otherwise, returns `pos`.
  float onCurve(float pos);
  const CurveLength& measured();
  void raiseWaypointEvents(int reached);

  std::vector<Waypoint> authoredWaypoints;
  std::optional<CurveLength> length;
  float currentPos = 0;
  float lastVelocity = 1;
  int lastPassedWaypoint = -1;
  bool playing = false;
  FixedTimestep steps;
};

// A path whose waypoints are relative to the start or the destination of the move, in the space of the unit's parent.
// The signs of the weights decide which:
// - `position` is an offset from the start if `weight` is negative, otherwise from the destination. It is multiplied by
//   the absolute value of `weight`.
// - `rotation` is relative to the rotation of the start if `rotationWeight` is negative, and to that of the
//   destination if it is positive.
// - `scalePos` is how far the scale has changed at the waypoint, from 0 (as at the start) to 1 (as at the destination).
class RelativePathMirrel final : public PathMirrel {
 public:
  RECORD(RelativePathMirrel);

 private:
  void placeSelf() override;
  void fit(Waypoint& waypoint, const Waypoint& authored, vec3 end) const override;
  bool followsDestination() const override { return false; }
  vec3 scaleAt(float pos) const override;
};

// Fires a trigger of the traveling unit's animator when a waypoint of the path calls "OnWaypointReached". Belongs on
// the path's object.
class SetTriggerMirrel final : public Component {
 public:
  std::string trigger;

  void OnWaypointReached();
  RECORD(SetTriggerMirrel);
};

// Spawns an effect on the traveling unit when a waypoint of the path calls "OnWaypointReached". Belongs on the path's
// object.
class SpawnEffectMirrel final : public Component {
 public:
  TemplatePtr fxTemplate;

  void OnWaypointReached();
  void TransitionOut();
  void DetachAndTransitionOut();
  RECORD(SpawnEffectMirrel);

 private:
  Ref<FXUnit> instance;
  Subscription despawning;
};

}  // namespace client::ui
