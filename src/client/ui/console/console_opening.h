#pragma once

#include <string>
#include <vector>

#include "client/ui/input/multitouch.h"

// The ways to open and close the console: by switching its panel, or through a parameter of its animator.

namespace client::ui {

// Switches a panel, which begins closed, on and off.
class ConsoleInputWatcher final : public Component {
 public:
  Ref<SceneObject> innerPanel;
  // When this key is released; when a finger comes and at least so many are down; and, with that many on the screen,
  // in each frame in which all of these axes are deflected.
  Key keyboardKey = Key::BackQuote;
  int touchScreenReq = 3;
  std::vector<GamepadAxis> joystickAxes;

  void ToggleConsole();

  RECORD(ConsoleInputWatcher);

 private:
  void onStart() override;
  void onUpdate() override;
  bool isAskedFor(const InputState& input) const;
};

// Flips a boolean of the animator on its object.
class ToggleParameter : public Component {
 public:
  std::string parameterName = "ComboPressed";

  void Flip();

  RECORD(ToggleParameter);
};

// At a short tap of exactly so many fingers, the first of which all PressFilters on its object let through. Needs the
// services MultitouchInputManager and ClickDispatcher.
class ToggleParameterOnTap final : public ToggleParameter {
 public:
  int tapCount = 3;

  RECORD(ToggleParameterOnTap);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  void ended(const Gesture& gesture);

  double startTime = 0;
  bool gestureActive = false;
  float clickTimeout = 0;
  std::vector<Subscription> listening;
};

// When one key of a combination is let go while the others are still down.
class ToggleParameterOnKeyPress final : public ToggleParameter {
 public:
  std::vector<Key> keyCombination;

  RECORD(ToggleParameterOnKeyPress);

 private:
  void onUpdate() override;
};

}  // namespace client::ui
