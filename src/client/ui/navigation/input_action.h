#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

namespace client::ui {

// The kinds of input module. GamepadModule also handles keys, since they move the selection in the same way.
inline constexpr char GamepadModule[] = "Gamepad";
inline constexpr char MouseOrTouchModule[] = "MouseOrTouch";

// What happens when an input of content/ui/input.json is used. Of several actions for an input, only one runs in a
// frame.
struct InputAction {
  std::string InputId;
  std::vector<std::string> AdditionalInputIds;
  // Receives the value of an axis, or 0 from a button.
  SceneEvent<float> Action;
  // Of the actions for an input, the one with the largest number runs; of equal ones, the first.
  int PriorityNum = 100;
  // The action runs only while this kind of input module is active.
  std::string inputModuleType = GamepadModule;

  std::vector<std::string> InputIds() const;
  bool Answers(std::string_view inputId) const;

  RECORD(InputAction);
};
using InputActionPtr = std::shared_ptr<InputAction>;

// A list of actions. Each one stays in it while the Subscription that Add() returned exists.
class InputActions {
 public:
  [[nodiscard]] Subscription Add(InputActionPtr action);
  // Returns the action that should run for an input, or nullptr. `best` is the best action of another list, or nullptr.
  // It is returned unless this list has an action with a higher priority.
  InputActionPtr Best(std::string_view inputId, std::string_view moduleType, InputActionPtr best = nullptr) const;

 private:
  std::vector<std::weak_ptr<const InputActionPtr>> actions;
};

// Holds the actions that work in every input context, except in those with SuppressGlobalInput. It is on the event
// system's object.
class GlobalInputDispatcher final : public Component {
 public:
  // RegisterInput() adds this to the priority of the first action that is registered for an input. Later actions for
  // the same input don't get it, even if the first one is no longer registered.
  static constexpr int GlobalInputPriorityOffset = 1000;

  [[nodiscard]] Subscription RegisterInput(InputActionPtr action);
  const InputActions& Actions() const { return actions; }

  RECORD(GlobalInputDispatcher);

 private:
  InputActions actions;
  std::vector<std::string> knownIds;
};

}  // namespace client::ui
