/*
 * Picks random values and writes them to animators or shader values. The state behaviours pick
 * again on each state entry, while the components pick once after they start.
 */
#include "client/ui/animation/random_animation.h"

#include <cmath>

#include "client/core/scene/or_throw.h"
#include "platform/animation/animator.h"
#include "platform/drawing/drawable.h"
#include "platform/scene/scene_json.h"
#include "runtime/entropy.h"

namespace client::ui {
namespace {

// Returns one of 1001 evenly spaced values, including both ends: from 1 to 2, a remainder of 500
// gives 1.5.
float between(float min, float max) {
  constexpr std::uint64_t sides = 1000;
  return std::lerp(min, max, static_cast<float>(entropy::Next() % (sides + 1)) / sides);
}

}  // namespace

void RandomStateSpeed::OnStateEnter(Animator& animator) {
  animator.SetFloat(parameterName, between(minValue, maxValue));
}

void RandomStateTransition::OnStateEnter(Animator& animator) {
  // The 1 makes `maxValue` itself possible: 2 to 4 gives a count of 3 and thus 2, 3 or 4.
  // `maxValue` must not be less than `minValue`.
  const auto count = static_cast<std::uint64_t>(maxValue - minValue + 1);
  animator.SetInt(parameterName, minValue + static_cast<int>(entropy::Next() % count));
}

void RandomAnimatorSpeed::onStart() { OrThrow(Object().Find<Animator>()).speed = between(min, max); }

// With a delay of 0, sets the value without waiting for a frame. Only the first component of the
// vector carries it.
Steps<Wait> MaterialRandomizer::randomize() {
  for (int frame = 0; frame < startDelayFrames; ++frame) co_yield NextFrame{};
  const float value = between(randomRange.x, randomRange.y);
  OrThrow(Object().Find<Drawable>()).SetShaderValue(parameterName, vec4(value, 0, 0, 0));
}

DESCRIBE(RandomStateSpeed, StateBehaviour, MEMBER(parameterName, "parameterName"), MEMBER(minValue, "minValue"),
         MEMBER(maxValue, "maxValue"))
DESCRIBE(RandomStateTransition, StateBehaviour, MEMBER(parameterName, "parameterName"), MEMBER(minValue, "minValue"),
         MEMBER(maxValue, "maxValue"))
DESCRIBE_RECORD(RandomAnimatorSpeed, void, MEMBER(min, "min"), MEMBER(max, "max"))
DESCRIBE_RECORD(MaterialRandomizer, void, MEMBER(startDelayFrames, "startDelayFrames"),
                MEMBER(parameterName, "parameterName"), MEMBER(randomRange, "randomRange"))

}  // namespace client::ui
