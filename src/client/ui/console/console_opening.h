#pragma once

#include <string>
#include <vector>

#include "client/ui/input/multitouch.h"

// The ways to open and close the console: by switching its panel, or through a parameter of its animator.

namespace client::ui {

// Shows and hides a panel, which is hidden at first.
class ConsoleInputWatcher final : public Component {
 public:
  Ref<SceneObject> innerPanel;
  // Each of these shows the panel, or hides it if it is visible:
  // - `keyboardKey` is released.
  // - Another finger touches the screen, and at least `touchScreenReq` fingers are down.
  // - At least `touchScreenReq` fingers are on the screen, and all `joystickAxes` are deflected. As long as this
  //   lasts, the panel is toggled in every frame. If `joystickAxes` is empty, this never happens.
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

// Flips the animator's parameter at a short tap with exactly `tapCount` fingers, if all PressFilters on its object
// accept the first finger. Needs the services MultitouchInputManager and ClickDispatcher.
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

// Flips the animator's parameter when a key of a combination is released while the others are still down.
class ToggleParameterOnKeyPress final : public ToggleParameter {
 public:
  std::vector<Key> keyCombination;

  RECORD(ToggleParameterOnKeyPress);

 private:
  void onUpdate() override;
};

}  // namespace client::ui
