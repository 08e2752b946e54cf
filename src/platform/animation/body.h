#pragma once

#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {

// Divides game time into equal steps, for movements that would otherwise depend on the frame rate. Take() must be
// called once a frame, and returns how many steps are due.
class FixedTimestep {
 public:
  static constexpr float Seconds = 0.02f;

  int Take();

 private:
  double rest = 0;
};

// Keeps its object moving at `velocity`, in units of the world per second. Forces change the velocity.
class Body final : public Component {
 public:
  vec3 velocity{0};
  float mass = 1;

  // Applies the force during the next step only.
  void AddForce(vec3 push) { force += push; }

  RECORD(Body);

 private:
  void onUpdate() override;

  vec3 force{0};
  FixedTimestep steps;
};

}  // namespace platform
