#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "platform/input/input_bindings.h"
#include "runtime/component.h"

namespace client::ui {

// Reads buttons and axes by their ids in content/ui/input.json. It is on the event system's object.
class InputDetector final : public Component {
 public:
  // The ids of all inputs that can run actions.
  std::vector<std::string> Buttons;
  std::vector<std::string> Axes;
  // Inputs that are ignored while hotkeys are off, and run no action while a person types.
  std::vector<std::string> Hotkeys;
  // Buttons whose action runs in each frame while they are held.
  std::vector<std::string> HoldableButtons;
  // Axes that activate the input module for gamepads and keys when they are moved.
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
  // Returns whether a finger is on the screen, or the mouse moves, scrolls or clicks.
  bool GetAnyPointerUsed() const;
  // Returns whether the person has used a gamepad since they last pressed a key, and a gamepad is still connected.
  bool GamepadWasLast() const { return gamepadWasLast; }

  RECORD(InputDetector);

 private:
  void onUpdate() override;
  bool counts(std::string_view inputId) const { return HotkeysEnabled || !IsHotkey(inputId); }

  const std::shared_ptr<const InputBindings> bindings = InputBindings::Main();
  bool gamepadWasLast = false;
};

}  // namespace client::ui
