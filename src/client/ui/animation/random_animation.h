#pragma once

#include <string>

#include "client/ui/ui.h"
#include "platform/animation/animator_controller.h"
#include "platform/geometry.h"
#include "runtime/component.h"

// Chance in animations, so that things of one kind don't all look the same.

namespace client::ui {

// A state that sets a number, as it is entered, to something between these two.
class RandomStateSpeed final : public StateBehaviour {
 public:
  std::string parameterName;
  float minValue = 1, maxValue = 1;

  void OnStateEnter(Animator& animator) override;

  DESCRIBED(RandomStateSpeed);
};

// The same for a whole number, which may lead on to one state or another.
class RandomStateTransition final : public StateBehaviour {
 public:
  std::string parameterName;
  int minValue = 0, maxValue = 1;

  void OnStateEnter(Animator& animator) override;

  DESCRIBED(RandomStateTransition);
};

// Gives the animator on its object a speed of its own.
class RandomAnimatorSpeed final : public Component {
 public:
  float min = 1, max = 1;

  RECORD(RandomAnimatorSpeed);

 private:
  void onStart() override;
};

// Gives the drawable on its object a value of chance for its shader, so that copies of one template differ.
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
