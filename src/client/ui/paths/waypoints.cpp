/*
 * Calculates positions, rotations and velocities on a curve of cubic Bezier segments between
 * waypoints. Each segment takes an equal share of the range from 0 to 1, and SegmentAt() finds the
 * segment for the other functions. A loop has one more segment, from the last waypoint back to the
 * first. CurveLength samples such a curve to convert between fractions of its length and curve
 * positions.
 */
#include "client/ui/paths/waypoints.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/scene/transform.h"

namespace client::ui {

int WaypointCurve::WaypointAt(float pos) const {
  const int count = static_cast<int>(waypoints.size());
  const int passed = static_cast<int>(std::floor(pos * static_cast<float>(loop ? count : count - 1)));
  // In a loop of 5, position 1 gives 5, which wraps to 0, and -0.1 gives -1, which wraps to 4.
  // There must be at least one waypoint, or this divides by 0.
  return (passed % count + count) % count;
}

WaypointCurve::Segment WaypointCurve::SegmentAt(float pos) const {
  // `!(pos < 1)` also catches NaN, which must not be converted to an index.
  if (waypoints.size() == 1 || !(pos < 1)) {
    const Waypoint& end = loop ? waypoints.front() : waypoints.back();
    return {end, end, 0};
  }
  const float along = pos * static_cast<float>(waypoints.size() - !loop);
  const std::size_t index = WaypointAt(pos);
  // For example, position 0.6 on an open path of 5 waypoints is 2.4 segments along: from waypoint
  // 2 to 3, with t = 0.4.
  return {waypoints[index], waypoints[(index + 1) % waypoints.size()], along - std::floor(along)};
}

vec3 WaypointCurve::PositionAt(float pos) const {
  const auto [from, to, t] = SegmentAt(pos);
  return Bezier(from.position, from.position + from.outTangent, to.position + to.inTangent, to.position, t);
}

quat WaypointCurve::LookingAt(const SceneObject& object, vec3 from) const {
  const vec3 target = TransformOf(object).Position();
  return LookRotation((space ? TransformOf(*space).PointToLocal(target) : target) - from);
}

quat WaypointCurve::RotationAt(float pos) const {
  const auto rotationOf = [&](const Waypoint& at) {
    // The direction is taken from the waypoint, not from the moving object.
    return at.lookAt ? LookingAt(*at.lookAt, at.position) : at.rotation;
  };
  const auto [from, to, t] = SegmentAt(pos);
  // A cubic Bezier curve of rotations. Its four control points are `first`, `half`, `last` and `last` again.
  const quat first = rotationOf(from), last = rotationOf(to), half = Slerp(first, last, 0.5f);
  // The third pair would be `last` and `last`, so `last` itself is used below. The rotation turns
  // faster at first: halfway through a segment, about 69% of the turn is done.
  const quat early = Slerp(first, half, t), late = Slerp(half, last, t);
  return Slerp(Slerp(early, late, t), Slerp(late, last, t), t);
}

float WaypointCurve::VelocityAt(float pos) const {
  const auto control = [](float own, float other, VelocityVariation variation) {
    // A variation with the value 0 keeps the waypoint's own velocity, 1 gives the average of both,
    // and 2 the other's.
    return std::lerp(own, other, static_cast<float>(variation) / 2);
  };
  const auto [from, to, t] = SegmentAt(pos);
  return Bezier(from.velocity, control(from.velocity, to.velocity, from.outVariation),
                control(to.velocity, from.velocity, to.inVariation), to.velocity, t);
}

quat WaypointCurve::FaceForwardAt(float pos, float lookAhead) const {
  if (waypoints.size() < 2) return NoRotation;
  const vec3 here = PositionAt(pos);
  const vec3 ahead = PositionAt(loop ? std::fmod(pos + lookAhead, 1.0f) : std::min(pos + lookAhead, 1.0f));
  // At the end of an open path there is nothing ahead, so the last waypoint's tangents give the
  // direction.
  return LookRotation(NearlyEqual(ahead, here) ? waypoints.back().outTangent - waypoints.back().inTangent
                                               : ahead - here);
}

CurveLength::CurveLength(const WaypointCurve& curve, int samples) : distances{0} {
  // 100 samples make 99 straight pieces. There is always at least one, so `distances` has two or
  // more entries.
  const int steps = std::max(samples - 1, 1);
  vec3 last = curve.PositionAt(0);
  for (int step = 1; step <= steps; ++step) {
    const vec3 next = curve.PositionAt(static_cast<float>(step) / static_cast<float>(steps));
    distances.push_back(distances.back() + glm::distance(last, next));
    last = next;
  }
}

float CurveLength::PosAt(float fraction) const {
  if (Total() <= 0) return fraction;
  const float wanted = Total() * std::max(fraction, 0.0f);
  // The first entry is 0 and `wanted` isn't negative, so there is always an entry before `after`.
  // That entry is at most `wanted` and `*after` is greater, so the division below is never by 0.
  // With distances 0, 1 and 4, a fraction of 0.5 wants 2: that is a third of the second piece, at
  // position 0.67.
  const auto after = std::ranges::upper_bound(distances, wanted);
  if (after == distances.end()) return 1;
  const float within = (wanted - after[-1]) / (*after - after[-1]);
  return (static_cast<float>(after - distances.begin() - 1) + within) / static_cast<float>(distances.size() - 1);
}

float CurveLength::FractionAt(float pos) const {
  if (Total() <= 0) return pos;
  const float along = std::clamp(pos, 0.0f, 1.0f) * static_cast<float>(distances.size() - 1);
  const auto before = static_cast<std::size_t>(along);
  // At position 1, `before` is already the last entry.
  const std::size_t after = std::min(before + 1, distances.size() - 1);
  return std::lerp(distances[before], distances[after], along - static_cast<float>(before)) / Total();
}

DESCRIBE_RECORD(Waypoint, void, MEMBER(position, "position"), MEMBER(inTangent, "inTangent"),
                MEMBER(outTangent, "outTangent"), MEMBER(rotation, "rotation"), MEMBER(lookAt, "lookAt"),
                MEMBER(velocity, "velocity"), MEMBER(inVariation, "inVariation"), MEMBER(outVariation, "outVariation"),
                MEMBER(weight, "weight"), MEMBER(deltaWeight, "deltaWeight"), MEMBER(rotationWeight, "rotationWeight"),
                MEMBER(scalePos, "scalePos"), MEMBER(scaleMultiplier, "scaleMultiplier"), MEMBER(reached, "reached"))

}  // namespace client::ui
