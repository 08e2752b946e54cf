#pragma once

#include <vector>

#include "client/ui/ui.h"
#include "foundation/util/enum_names.h"
#include "platform/scene/scene_event.h"

namespace client::ui {

// How quickly the speed changes near a waypoint. Each waypoint has its own speed, `velocity`, and between two waypoints
// the speed changes from one to the other. With Slow, it stays close to the waypoint's `velocity` for longer.
VORN_ENUM(VelocityVariation, Slow, Medium, Fast);

struct Waypoint {
  vec3 position{0};
  // The offsets from `position` to the control points of the segments that arrive here and leave here.
  vec3 inTangent{0, 0, -1};
  vec3 outTangent{0, 0, 1};
  quat rotation = NoRotation;
  Ref<SceneObject> lookAt;  // used instead of `rotation`

  float velocity = 1;
  VelocityVariation inVariation = VelocityVariation::Medium;
  VelocityVariation outVariation = VelocityVariation::Medium;

  // These values adapt the waypoint to the start and the destination of a move. For example, a `weight` of 1 can put
  // the waypoint exactly at the destination. Their meaning depends on the class of the path: see PathMirrel and
  // RelativePathMirrel.
  vec3 weight{0};
  vec3 deltaWeight{0};
  float rotationWeight = 0;
  float scalePos = 0;
  vec3 scaleMultiplier{1};

  SceneEvent<> reached;

  RECORD(Waypoint);
};

template <class T>
T Bezier(const T& p0, const T& p1, const T& p2, const T& p3, float t) {
  const float u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

// A curve of cubic Bezier segments through at least one waypoint. Path positions run from 0 to 1, and each segment has
// an equal part of that range.
struct WaypointCurve {
  struct Segment {
    const Waypoint& from;
    const Waypoint& to;
    float t;
  };

  const std::vector<Waypoint>& waypoints;
  bool loop = false;
  // The object to which the waypoints are relative, or nullptr if they are in world space. Only used for rotations
  // towards another object, such as `Waypoint::lookAt`.
  const SceneObject* space = nullptr;

  // Returns the index of the last waypoint at or before the path position `pos`.
  int WaypointAt(float pos) const;
  Segment SegmentAt(float pos) const;
  vec3 PositionAt(float pos) const;
  quat RotationAt(float pos) const;
  float VelocityAt(float pos) const;
  // Returns the rotation towards the point that is `lookAhead` further on the curve.
  quat FaceForwardAt(float pos, float lookAhead) const;
  quat LookingAt(const SceneObject& object, vec3 from) const;
};

// Measures a curve, so that it can be traveled by distance instead of by segments.
class CurveLength {
 public:
  CurveLength(const WaypointCurve& curve, int samples);

  float Total() const { return distances.back(); }
  // Returns the path position at which this fraction of the length has been covered.
  float PosAt(float fraction) const;
  // Returns the fraction of the length that has been covered at a path position.
  float FractionAt(float pos) const;

 private:
  std::vector<float> distances;  // from the start to each sample
};

}  // namespace client::ui
