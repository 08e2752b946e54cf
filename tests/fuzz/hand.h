#pragma once

#include <string>

#include "client/menus/menus.h"
#include "foundation/util/seeded_random.h"
#include "platform/geometry.h"
#include "platform/ui/selectable.h"

namespace client::menus {

// Presses things as a person does. A machine's pointer stands still, and its press lasts one frame; a person's don't.
class Hand {
 public:
  explicit Hand(int seed) : chance(seed) {}

  // Chooses another device, and how long and how steadily the person presses from now on.
  void Change();
  // Presses an object, which a pointer reaches at `point`, and runs the frames for that. Keys and a gamepad select it
  // first; if they can't, the mouse presses it. If a button doesn't react, it is pressed once more, except by mouse.
  void Press(SceneObject& object, vec2 point);
  // Returns the seconds until the person presses again.
  double Pause() const { return pause; }
  std::string Describe() const;

 private:
  enum class By { Mouse, Finger, Keys, Gamepad };

  void pressOnce(const Ref<Selectable>& control, vec2 point, int frames);
  bool leadTo(const Ref<Selectable>& control);
  void step(MoveDirection direction);

  SeededRandom chance;
  By by = By::Mouse;
  int frames = 1;  // the length of a press
  vec2 drift{0};   // how far the pointer moves during a press
  double pause = 0.5;
};

}  // namespace client::menus
