#pragma once

#include <vector>

#include "client/ui/ui.h"
#include "foundation/util/enum_names.h"
#include "platform/scene/scene_event.h"

namespace client::ui {

// How soon the speed becomes that of the segment's other end.
VORN_ENUM(VelocityVariation, Slow, Medium, Fast);

struct Waypoint {
  vec3 position{0};
  // From the position to the control points of the segments that arrive and leave.
  vec3 inTangent{0, 0, -1};
  vec3 outTangent{0, 0, 1};
  quat rotation = NoRotation;
  Ref<SceneObject> lookAt;  // in place of the rotation

  float velocity = 1;
  VelocityVariation inVariation = VelocityVariation::Medium;
  VelocityVariation outVariation = VelocityVariation::Medium;

  // How it follows the ends of a move: see PathMirrel and RelativePathMirrel.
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

// Cubic Bezier segments through waypoints, of which there must be one at least. A path position runs from 0 to 1, and
// each segment has an equal part of that.
struct WaypointCurve {
  struct Segment {
    const Waypoint& from;
    const Waypoint& to;
    float t;
  };

  const std::vector<Waypoint>& waypoints;
  bool loop = false;
  // In whose space the waypoints are; needed only by those that look at something.
  const SceneObject* space = nullptr;

  // The last waypoint that was passed.
  int WaypointAt(float pos) const;
  Segment SegmentAt(float pos) const;
  vec3 PositionAt(float pos) const;
  quat RotationAt(float pos) const;
  float VelocityAt(float pos) const;
  // Along the curve, as it goes on for `lookAhead`.
  quat FaceForwardAt(float pos, float lookAhead) const;
  quat LookingAt(const SceneObject& object, vec3 from) const;
};

// Measures a curve, so that it can be travelled by distance instead of by segments.
class CurveLength {
 public:
  CurveLength(const WaypointCurve& curve, int samples);

  float Total() const { return distances.back(); }
  // The path position at which this fraction of the length is behind.
  float PosAt(float fraction) const;
  // The other way round.
  float FractionAt(float pos) const;

 private:
  std::vector<float> distances;  // from the start to each sample
};

}  // namespace client::ui
