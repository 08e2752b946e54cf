#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "platform/animation/animator.h"

namespace framework::menus {

// Belongs in the first scene. Plays a short intro while the main scene starts the services. The animator's trigger "In"
// begins the intro, and "Out" ends it.
class IntroLoader final : public Component {
 public:
  Ref<Animator> anim;

  // Returns whether the first screen may be shown.
  bool Over() const { return over; }

  // Called by the animation clips. After waitForSplash(), the intro doesn't end until splashComplete() is called.
  // transitionComplete() destroys the intro.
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
