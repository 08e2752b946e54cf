#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "platform/input/input_bindings.h"
#include "runtime/component.h"

namespace client::ui {

// Reads buttons and axes by their ids in content/ui/input.json. It stands beside the event system.
class InputDetector final : public Component {
 public:
  // The ids for which input actions run.
  std::vector<std::string> Buttons;
  std::vector<std::string> Axes;
  // Those that are at rest while hotkeys are off, and run no action while somebody types.
  std::vector<std::string> Hotkeys;
  // Those whose action runs each frame while they are held.
  std::vector<std::string> HoldableButtons;
  // Those that tell that the person has put the pointer aside.
  std::vector<std::string> gamepadOnlyAxes;
  bool HotkeysEnabled = false;
  bool GamepadInputEnabled = false;

  bool IsHotkey(std::string_view inputId) const;
  bool IsHoldable(std::string_view inputId) const;

  bool ButtonWasPressed(std::string_view inputId) const;
  bool ButtonWasReleased(std::string_view inputId) const;
  bool ButtonIsDown(std::string_view inputId) const;
  float GetAxisValue(std::string_view inputId) const;

  bool GetAnyGamepadButtonPressed() const;
  bool GetAnyGamepadAxisMoved() const;
  // A finger is on the screen, or the mouse moves, scrolls or clicks.
  bool GetAnyPointerUsed() const;
  // Whether the person has used a gamepad since they last pressed a key, and it is still there.
  bool GamepadWasLast() const { return gamepadWasLast; }

  RECORD(InputDetector);

 private:
  void onUpdate() override;
  bool counts(std::string_view inputId) const { return HotkeysEnabled || !IsHotkey(inputId); }

  const std::shared_ptr<const InputBindings> bindings = InputBindings::Main();
  bool gamepadWasLast = false;
};

}  // namespace client::ui
