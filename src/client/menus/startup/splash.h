#pragma once

#include <vector>

#include "client/menus/menus.h"
#include "client/ui/animation/blocking_animation.h"

namespace client::menus {

// Plays the splash scene's animations one after the other, and leaves for the landing menu. A click, a touch, any key
// or the lower button of a gamepad skips the rest.
class KavonSplashBehaviour final : public Component {
 public:
  std::vector<Ref<TriggeredBlockingAnimation>> introAnimations;

  RECORD(KavonSplashBehaviour);

 private:
  void onStart() override { Start(play()); }
  Steps<Wait> play();
};

}  // namespace client::menus
