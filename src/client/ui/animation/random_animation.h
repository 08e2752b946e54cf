#pragma once

#include <string>

#include "client/ui/ui.h"
#include "platform/animation/animator_controller.h"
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

}  // namespace client::ui
