#pragma once

#include <string>

#include "client/ui/ui.h"
#include "platform/animation/animator_controller.h"
#include "platform/geometry.h"
#include "runtime/component.h"

// Random values for animations, so that objects of the same kind don't all look the same.

namespace client::ui {

// Sets a float parameter to a random value between `minValue` and `maxValue` when the animator enters the state that
// has this StateBehaviour.
class RandomStateSpeed final : public StateBehaviour {
 public:
  std::string parameterName;
  float minValue = 1, maxValue = 1;

  void OnStateEnter(Animator& animator) override;

  DESCRIBED(RandomStateSpeed);
};

// Sets an integer parameter to a random value from `minValue` to `maxValue` when the animator enters this behaviour's
// state. The animator's transitions can use this parameter to choose the next state at random.
class RandomStateTransition final : public StateBehaviour {
 public:
  std::string parameterName;
  int minValue = 0, maxValue = 1;

  void OnStateEnter(Animator& animator) override;

  DESCRIBED(RandomStateTransition);
};

// Gives the animator on its object a random speed.
class RandomAnimatorSpeed final : public Component {
 public:
  float min = 1, max = 1;

  RECORD(RandomAnimatorSpeed);

 private:
  void onStart() override;
};

// Sets a shader value of the drawable on its object at random, so that copies of one template look different.
class MaterialRandomizer final : public Component {
 public:
  int startDelayFrames = 0;
  std::string parameterName;
  vec2 randomRange{0};

  RECORD(MaterialRandomizer);

 private:
  void onStart() override { Start(randomize()); }
  Steps<Wait> randomize();
};

}  // namespace client::ui
