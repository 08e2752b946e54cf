#pragma once

#include <string>

#include "framework/menus/menus.h"
#include "platform/animation/animator.h"
#include "platform/ui/label.h"

namespace framework::menus {

// Announces, for a moment, the ranked points that a user has won.
class TolvanePointsToastRenderer final : public Component {
 public:
  Ref<Animator> animator;
  Ref<Label> points, message;

  // The message may be empty.
  void Toast(int points, const std::string& message);

  RECORD(TolvanePointsToastRenderer);
};

}  // namespace framework::menus
