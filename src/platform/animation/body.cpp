#include "platform/animation/body.h"

#include <cmath>

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace platform {

int EvenSteps::Take() {
  rest += Clock::Main().DeltaTime();
  const int due = static_cast<int>(rest / Seconds);
  rest -= due * Seconds;
  return due;
}

Wait UntilEvenStep() {
  const double now = Clock::Main().Time();
  // Who was woken for a step may have been so a hair before it.
  const double next = std::floor(now / EvenSteps::Seconds + 1e-4) + 1;
  return runtime::Seconds{next * EvenSteps::Seconds - now};
}

void Body::onUpdate() {
  for (int due = steps.Take(); due > 0; --due) {
    velocity += std::exchange(force, vec3(0)) / mass * EvenSteps::Seconds;
    if (velocity != vec3(0))
      TransformOf(*this).SetPosition(TransformOf(*this).Position() + velocity * EvenSteps::Seconds);
  }
}

DESCRIBE_RECORD(Body, void, MEMBER(velocity, "velocity"), MEMBER(mass, "mass"))

}  // namespace platform
