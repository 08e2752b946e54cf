#pragma once

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/geometry.h"

namespace platform {

// Returns the next value of a number or a vector that follows a target like a weight on a damped spring: it starts and
// ends gently, and never goes past the target. Call this once a frame. `velocity` is kept between the calls, and 0 at
// the start. If the target doesn't move, about 60 % of the way is done after `smoothTime` seconds.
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
