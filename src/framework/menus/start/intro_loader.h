#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "platform/animation/animator.h"

namespace framework::menus {

// In the first scene: plays a short intro while the main scene brings everything up. Its animator begins with the
// trigger "In" and ends with "Out".
class IntroLoader final : public Component {
 public:
  Ref<Animator> anim;

  // The first screen may come.
  bool Over() const { return over; }

  // For the clips: the intro isn't cut short between the first two. After the last one it is gone.
  void waitForSplash() { splashing = true; }
  void splashComplete() { splashing = false; }
  void transitionComplete() { Object().Destroy(); }

  RECORD(IntroLoader);

 private:
  void onStart() override { Start(play()); }
  Steps<Wait> play();

  bool splashing = false, over = false;
};

}  // namespace framework::menus
