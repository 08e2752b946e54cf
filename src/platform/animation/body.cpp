/*
 * Moves a body in whole steps of 0.02 seconds.
 */
#include "platform/animation/body.h"

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace platform {

int FixedTimestep::Take() {
  rest += Clock::Main().DeltaTime();
  // With a rest of 0.05, two steps are due and about 0.01 stays for later frames.
  const int due = static_cast<int>(rest / Seconds);
  rest -= due * Seconds;
  return due;
}

void Body::onUpdate() {
  for (int due = steps.Take(); due > 0; --due) {
    // Emptying `force` here keeps further steps of this frame from adding it again.
    velocity += std::exchange(force, vec3(0)) / mass * FixedTimestep::Seconds;
    if (velocity != vec3(0))
      TransformOf(*this).SetPosition(TransformOf(*this).Position() + velocity * FixedTimestep::Seconds);
  }
}

DESCRIBE_RECORD(Body, void, MEMBER(velocity, "velocity"), MEMBER(mass, "mass"))

}  // namespace platform
