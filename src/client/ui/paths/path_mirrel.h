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

// Lerp: the curve says how much of the way from the first scale to the last is done. Multiply: it is a factor.
VORN_ENUM(ScaleCurveMode, Lerp, Multiply);

// OnFixedUpdate: in even steps of time, whatever the frame rate.
VORN_ENUM(PathUpdateMode, OnUpdate, OnFixedUpdate);

struct PathPose {
  vec3 position{0};
  quat rotation = NoRotation;
};

// Plays a curve through waypoints, for a unit or for any other object. It takes 2 / velocityBias seconds at speed 1.
//
// For a unit, the path's object stands where the unit does and looks along z at the destination. Each waypoint is then
// pulled towards the destination by its weight, axis by axis: (1, 1, 1) puts it there, wherever that moves meanwhile.
// A rotation weight above 0 turns it towards the destination's rotation, one below 0 towards that of the start.
class PathMirrel : public PathAnimator {
 public:
  std::vector<Waypoint> waypoints;
  bool loop = false;
  float velocityBias = 0.1f;
  PathUpdateMode updateMode = PathUpdateMode::OnUpdate;
  // The path position from which nobody has to wait for it.
  float unblockTime = 1;
  // Path positions are fractions of its length, as so many samples measure it.
  bool presampledPath = false;
  int samplesNum = 100;

  // In place of the waypoints' rotations.
  bool globalFollowPath = false;
  float globalFollowPathBias = 0.001f;
  Ref<SceneObject> globalLookAt;
  // Over the path position; without keys the position itself.
  Curve scaleCurve;
  ScaleCurveMode scaleCurveMode = ScaleCurveMode::Lerp;

  // For a path that belongs to no move.
  Ref<SceneObject> target;
  bool autoStart = false;
  bool disablePosition = false;
  bool disableOrientation = false;

  SceneEvent<int> waypointChanged;
  SceneEvent<> onComplete;

  // Makes its first step at once. A path without waypoints is over then.
  void Play() override;
  void Pause() { playing = false; }
  // Back to the start, without events.
  void Stop();
  // To the start, which shows when it goes on.
  void Rewind() { currentPos = 0; }
  float CurrentPos() const { return currentPos; }
  // Shows at once, and is told like a step.
  void SetCurrentPos(float pos);

  // The path as mere geometry, which needs a waypoint at least. The pose is in the path's space.
  WaypointCurve Curve() const { return {waypoints, loop, &Object()}; }
  PathPose PoseAt(float pos);
  PathPose WorldPoseAt(float pos);
  // Along the path there, in its space.
  quat GetFaceForwardForPos(float pos) { return Curve().FaceForwardAt(onCurve(pos), globalFollowPathBias); }
  float VelocityAt(float pos) { return Curve().VelocityAt(onCurve(pos)); }
  // The last waypoint that was passed there, and where that one stands.
  int WaypointAt(float pos) { return Curve().WaypointAt(onCurve(pos)); }
  float PosOfWaypoint(int index);

  RECORD(PathMirrel);

 protected:
  void initWithContext() override;
  // Where the path's object stands for a move.
  virtual void placeSelf();
  // Fits one waypoint to the move; `end` is the destination in the path's space.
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
  // Answers the position on the curve.
  float place();
  // Of the curve, each segment has an equal part; of a presampled path, each length has.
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

// A path whose waypoints are offsets from the ends of the move, in the space of the unit's parent: those with a weight
// below 0 from the start, the others from the destination, each times its weight. Their rotations count from the end
// that their rotation weight names, and each says how much of the way to the last scale is done.
class RelativePathMirrel final : public PathMirrel {
 public:
  RECORD(RelativePathMirrel);

 private:
  void placeSelf() override;
  void fit(Waypoint& waypoint, const Waypoint& authored, vec3 end) const override;
  bool followsDestination() const override { return false; }
  vec3 scaleAt(float pos) const override;
};

// Beside a path, for its waypoints to call: "OnWaypointReached" fires a trigger of the travelling unit's animator.
class SetTriggerMirrel final : public Component {
 public:
  std::string trigger;

  void OnWaypointReached();
  RECORD(SetTriggerMirrel);
};

// The same for an effect that the unit then carries.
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
