/*
 * Moves a unit or a `target` object along a curve, and raises events for the waypoints it reaches.
 * For a move, initWithContext() comes first: it stores both ends and adapts the waypoints to them.
 * Each step then runs from advance() through place() to raiseWaypointEvents(), and place() stores
 * the velocity that decides how long the next step is. The components at the end react to a
 * waypoint by acting on the traveling unit.
 */
#include "client/ui/paths/path_mirrel.h"

#include <cmath>
#include <glm/common.hpp>
#include <utility>

#include "client/ui/pools/effects.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

UnitView* travellerOf(const Component& hook) {
  const auto* path = hook.Object().FindAbove<PathAnimator>();
  return path ? path->Unit() : nullptr;
}

}  // namespace

void PathMirrel::initWithContext() {
  start = origin();
  dest = destination();
  // place() would move `target` along with the unit if both were set.
  target = nullptr;
  // fit() starts from this copy each time, so that repeated fitting for a moving destination
  // doesn't add up. It must be made before fitAll() changes `waypoints`, and both lists must keep
  // the same length.
  authoredWaypoints = waypoints;
  // fitAll() needs the destination in the path object's space, so the object has to be in place
  // first.
  placeSelf();
  fitAll();
}

void PathMirrel::placeSelf() {
  TransformOf(*this).SetPosition(start.position);
  TransformOf(*this).SetRotation(LookRotation(dest.position - start.position));
}

void PathMirrel::fitAll() {
  const vec3 end = TransformOf(*this).PointToLocal(dest.position);
  for (std::size_t i = 0; i < waypoints.size(); ++i) fit(waypoints[i], authoredWaypoints[i], end);
  // The curve has a new shape, so measured() must sample it again.
  length.reset();
}

// For example, take one axis with `authored` at 2, the last authored waypoint at 4 and `end` at
// 10. A `weight` of 0.5 alone gives 2 + 8 * 0.5 = 6. If `weight` and `deltaWeight` are both 1, the
// result is 10 - (4 - 2) = 8, so the waypoint stays 2 before the last one. Negative weights count
// as 0.
void PathMirrel::fit(Waypoint& waypoint, const Waypoint& authored, vec3 end) const {
  waypoint.position = authored.position + (end - authored.position) * glm::max(authored.weight, vec3(0)) -
                      (authoredWaypoints.back().position - authored.position) * authored.deltaWeight;
  const quat& goal = authored.rotationWeight > 0 ? dest.rotation : start.rotation;
  waypoint.rotation = Slerp(authored.rotation, goal, std::abs(authored.rotationWeight));
}

vec3 PathMirrel::scaleAt(float pos) const {
  const float value = scaleCurve.keys.empty() ? pos : scaleCurve.At(pos);
  // glm::mix() doesn't clamp, so the curve can overshoot: from scale 1 to 2, a value of 1.2 gives
  // 2.2.
  if (scaleCurveMode == ScaleCurveMode::Lerp) return glm::mix(start.scale, dest.scale, value);
  return Lerp(start.scale, dest.scale, pos) * value;
}

// `|=` keeps the effect of a Play() that came before onStart().
void PathMirrel::onStart() { playing |= autoStart && !waypoints.empty(); }

void PathMirrel::Play() {
  if (waypoints.empty()) return complete();
  playing = true;
  advance(Clock::Main().DeltaTime());
}

void PathMirrel::Stop() {
  playing = false;
  currentPos = 0;
  if (!waypoints.empty() && !abandoned()) place();
}

void PathMirrel::SetCurrentPos(float pos) {
  currentPos = pos;
  if (waypoints.empty() || abandoned()) return;
  const int reached = Curve().WaypointAt(place());
  // A move may begin anywhere on the path, and hasn't passed the waypoints before that position.
  if (lastPassedWaypoint < 0) lastPassedWaypoint = reached - 1;
  raiseWaypointEvents(reached);
}

void PathMirrel::onUpdate() {
  if (updateMode == PathUpdateMode::OnUpdate) return advance(Clock::Main().DeltaTime());
  // A slow frame can owe several steps. If one of them ends the path, advance() ignores the rest.
  for (int due = steps.Take(); due > 0; --due) advance(FixedTimestep::Seconds);
}

void PathMirrel::advance(double seconds) {
  if (abandoned() || !playing) return;
  const float step = velocityBias * 0.5f * lastVelocity * static_cast<float>(seconds);
  // A single waypoint leaves no distance to travel, so the path is at its end at once.
  currentPos = waypoints.size() == 1 ? 1 : currentPos + step;
  // Compared before a loop wraps the position. Afterwards it is below 1, and an `unblockTime` of 1
  // would never be reached.
  const bool unblocked = currentPos >= unblockTime;
  const bool arrived = currentPos >= 1 && !loop;
  if (loop) {
    currentPos -= std::floor(currentPos);
  } else if (arrived || currentPos < 0) {
    // The bool becomes 1 or 0, which is exactly the end that was passed.
    currentPos = arrived;
    playing = false;
  }

  raiseWaypointEvents(Curve().WaypointAt(place()));
  if (unblocked) unblock();
  // A path that has run back to its start doesn't raise this, but still calls complete() below.
  if (arrived) onComplete.Raise();
  // `playing` is false at the end of the path, and also if a negative velocity has moved the unit back to the start.
  if (!playing) complete();
}

float PathMirrel::onCurve(float pos) { return presampledPath ? measured().PosAt(pos) : pos; }

const CurveLength& PathMirrel::measured() {
  if (!length) length.emplace(Curve(), samplesNum);
  return *length;
}

// The inverse of onCurve(). For example, waypoint 1 of 5 is at 1 / 4 = 0.25, or at 1 / 5 = 0.2 in
// a loop, which has one more segment. A single waypoint is at 0.
float PathMirrel::PosOfWaypoint(int index) {
  const int segments = static_cast<int>(waypoints.size()) - !loop;
  const float pos = segments > 0 ? static_cast<float>(index) / static_cast<float>(segments) : 0;
  return presampledPath ? measured().FractionAt(pos) : pos;
}

PathPose PathMirrel::PoseAt(float along) {
  const float pos = onCurve(along);
  const vec3 position = Curve().PositionAt(pos);
  return {position, globalFollowPath ? Curve().FaceForwardAt(pos, globalFollowPathBias)
                    : globalLookAt   ? Curve().LookingAt(*globalLookAt, position)
                                     : Curve().RotationAt(pos)};
}

PathPose PathMirrel::WorldPoseAt(float pos) {
  const PathPose pose = PoseAt(pos);
  Transform& own = TransformOf(*this);
  return {own.PointToWorld(pose.position), own.Rotation() * pose.rotation};
}

float PathMirrel::place() {
  // This must come before onCurve(), because fitAll() discards the length that onCurve() uses.
  if (Unit() && followsDestination())
    if (const GlobalTransform now = destination(); now != dest) {
      dest = now;
      fitAll();
    }
  const float pos = onCurve(currentPos);
  // PoseAt() calls onCurve() itself, so passing `pos` here would convert the position twice.
  const auto [position, rotation] = PoseAt(currentPos);
  lastVelocity = Curve().VelocityAt(pos);

  Transform& own = TransformOf(*this);
  if (Unit()) show({own.PointToWorld(position), scaleAt(currentPos), rotation}, stage());
  if (target) {
    if (!disablePosition) TransformOf(*target).SetPosition(own.PointToWorld(position));
    if (!disableOrientation) TransformOf(*target).SetRotation(own.Rotation() * rotation);
    TransformOf(*target).SetLocalScale(scaleAt(currentPos));
  }
  return pos;
}

void PathMirrel::raiseWaypointEvents(int reached) {
  const int last = std::exchange(lastPassedWaypoint, reached);
  // This is a loop because one long step can pass several waypoints.
  for (int index = reached < last ? reached : last + 1; index <= reached; ++index) {
    waypointChanged.Raise(index);
    waypoints[index].reached.Raise();
  }
}

void RelativePathMirrel::placeSelf() {
  Object().SetParent(&stage());
  LocalTransform{.position = start.ToLocal(&stage()).position}.ApplyToTransform(Object());
}

void RelativePathMirrel::fit(Waypoint& waypoint, const Waypoint& authored, vec3 end) const {
  const vec3 fromStart = glm::max(-authored.weight, vec3(0));
  // Small negative weights still count as relative to the destination: (-0.3, 0, 0) has a squared
  // length of 0.09, and the waypoint lands exactly on `end`.
  if (glm::dot(fromStart, fromStart) <= 0.1f) {
    waypoint.position = end + authored.position * glm::max(authored.weight, vec3(0));
  } else {
    const quat turn = start.rotation * glm::inverse(dest.rotation);
    // The start itself isn't added, because placeSelf() has put the path's object there.
    // `dest.scale.x` must not be 0.
    waypoint.position = turn * (authored.position * fromStart * start.scale / dest.scale.x);
  }
  const float weight = authored.rotationWeight;
  // With a weight of 0, the result is NoRotation, whatever the authored rotation is.
  const quat base = weight > 0 ? dest.rotation : weight < 0 ? start.rotation : NoRotation;
  waypoint.rotation = base * Slerp(NoRotation, authored.rotation, std::abs(weight));
}

// Doubled control points make the change slow near each waypoint: a quarter of the way from
// `scalePos` 0 to 1, the value is about 0.16. `scaleCurve` isn't used here.
vec3 RelativePathMirrel::scaleAt(float pos) const {
  const auto [from, to, t] = Curve().SegmentAt(pos);
  return Lerp(start.scale, dest.scale, Bezier(from.scalePos, from.scalePos, to.scalePos, to.scalePos, t)) *
         Bezier(from.scaleMultiplier, from.scaleMultiplier, to.scaleMultiplier, to.scaleMultiplier, t);
}

void SetTriggerMirrel::OnWaypointReached() {
  if (UnitView* unit = travellerOf(*this)) unit->PlayTrigger(trigger);
}

void SpawnEffectMirrel::OnWaypointReached() {
  UnitView* unit = travellerOf(*this);
  if (!unit) return;
  FXUnit& effect = FXUnit::Spawn(fxTemplate, unit->Poolable(), unit->Object());
  // An effect that has already despawned during Spawn() would never reach the listener below, so
  // it isn't kept. Only the latest effect is remembered.
  instance = effect.Poolable().IsSpawned() ? &effect : nullptr;
  despawning = effect.Poolable().OnDespawn.Listen([this] { instance = nullptr; });
}

void SpawnEffectMirrel::TransitionOut() {
  if (instance) instance->TransitionOut();
}

void SpawnEffectMirrel::DetachAndTransitionOut() {
  // Detaching comes first, because `instance` is cleared as soon as the effect despawns.
  if (instance) instance->Detach();
  TransitionOut();
}

DESCRIBE_RECORD(PathMirrel, PathAnimator, MEMBER(waypoints, "waypoints"), MEMBER(loop, "loop"),
                MEMBER(velocityBias, "velocityBias"), MEMBER(updateMode, "updateMode"),
                MEMBER(unblockTime, "unblockTime"), MEMBER(presampledPath, "presampledPath"),
                MEMBER(samplesNum, "samplesNum"), MEMBER(globalFollowPath, "globalFollowPath"),
                MEMBER(globalFollowPathBias, "globalFollowPathBias"), MEMBER(globalLookAt, "globalLookAt"),
                MEMBER(scaleCurve, "scaleCurve"), MEMBER(scaleCurveMode, "scaleCurveMode"), MEMBER(target, "target"),
                MEMBER(autoStart, "autoStart"), MEMBER(disablePosition, "disablePosition"),
                MEMBER(disableOrientation, "disableOrientation"), MEMBER(waypointChanged, "waypointChanged"),
                MEMBER(onComplete, "onComplete"), OPERATION(Play, "Play"), OPERATION(Pause, "Pause"),
                OPERATION(Stop, "Stop"), OPERATION(Rewind, "Rewind"))
DESCRIBE_RECORD(RelativePathMirrel, PathMirrel)
DESCRIBE_RECORD(SetTriggerMirrel, void, MEMBER(trigger, "trigger"), OPERATION(OnWaypointReached, "OnWaypointReached"))
DESCRIBE_RECORD(SpawnEffectMirrel, void, MEMBER(fxTemplate, "fxTemplate"),
                OPERATION(OnWaypointReached, "OnWaypointReached"), OPERATION(TransitionOut, "TransitionOut"),
                OPERATION(DetachAndTransitionOut, "DetachAndTransitionOut"))

}  // namespace client::ui
