#pragma once

#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {

// Game time in even steps, for what would come out differently with each frame rate. Whoever has one asks it once a
// frame how many steps are due.
class FixedTimestep {
 public:
  static constexpr float Seconds = 0.02f;

  int Take();

 private:
  double rest = 0;
};

// Keeps its object moving at a velocity, in units of the world a second, which forces change.
class Body final : public Component {
 public:
  vec3 velocity{0};
  float mass = 1;

  // Pushes it during the next step.
  void AddForce(vec3 push) { force += push; }

  RECORD(Body);

 private:
  void onUpdate() override;

  vec3 force{0};
  FixedTimestep steps;
};

}  // namespace platform
