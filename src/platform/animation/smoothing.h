#pragma once

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/geometry.h"

namespace platform {

// One frame of following a target like a weight on a damped spring: quickly at first, gently at the end, and never past
// it. `velocity` belongs to the follower: it is 0 at the start, and kept from one frame to the next. A still target is
// reached in about `smoothTime` seconds. For numbers and vectors.
template <class T>
T Follow(const T& current, const T& target, T& velocity, float smoothTime, float deltaTime) {
  const float stiffness = 2 / std::max(smoothTime, 1e-4f);
  const float x = stiffness * deltaTime;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const T away = current - target;
  const T push = (velocity + away * stiffness) * deltaTime;
  const T next = target + (away + push) * decay;
  if (glm::dot(away, next - target) < 0) {
    velocity = T(0);
    return target;
  }
  velocity = (velocity - push * stiffness) * decay;
  return next;
}

}  // namespace platform
