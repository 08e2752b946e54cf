#pragma once

#include <string>

#include "client/menus/menus.h"
#include "foundation/util/seeded_random.h"
#include "platform/geometry.h"
#include "platform/ui/selectable.h"

namespace client::menus {

// How a person presses for a while. A machine's pointer stands still, and its press lasts a frame; people's don't.
class Hand {
 public:
  explicit Hand(int seed) : chance(seed) {}

  // They take another device, or are in another mood.
  void Change();
  // Runs the frames in which this object is pressed, which a pointer reaches here. Keys and a gamepad first lead to it;
  // where they don't, the mouse does it. Whoever isn't heard by a button presses once more.
  void Press(SceneObject& object, vec2 point);
  // Until they press again.
  double Pause() const { return pause; }
  std::string Describe() const;

 private:
  enum class By { Mouse, Finger, Keys, Gamepad };

  void pressOnce(const Ref<Selectable>& control, vec2 point, int frames);
  bool leadTo(const Ref<Selectable>& control);
  void step(MoveDirection direction);

  SeededRandom chance;
  By by = By::Mouse;
  int frames = 1;  // that a press lasts
  vec2 drift{0};   // how far it moves meanwhile
  double pause = 0.5;
};

}  // namespace client::menus
