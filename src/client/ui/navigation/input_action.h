#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

namespace client::ui {

// The kinds of input module. Keys steer as a gamepad does.
inline constexpr char GamepadModule[] = "Gamepad";
inline constexpr char MouseOrTouchModule[] = "MouseOrTouch";

// What happens when an input of content/ui/input.json fires. Of all actions for one input only one runs in a frame.
struct InputAction {
  std::string InputId;
  std::vector<std::string> AdditionalInputIds;
  // Gets 0 from a button, and an axis's value.
  SceneEvent<float> Action;
  // The largest wins; of equals, the first.
  int PriorityNum = 100;
  // It counts only while the person uses this kind of input.
  std::string inputModuleType = GamepadModule;

  std::vector<std::string> InputIds() const;
  bool Answers(std::string_view inputId) const;

  RECORD(InputAction);
};
using InputActionPtr = std::shared_ptr<InputAction>;

// Actions that are live, each for as long as whoever added it holds the answer.
class InputActions {
 public:
  [[nodiscard]] Subscription Add(InputActionPtr action);
  // The one to run for an input: `best`, unless one of these has a higher priority. None when there is neither.
  InputActionPtr Best(std::string_view inputId, std::string_view moduleType, InputActionPtr best = nullptr) const;

 private:
  std::vector<std::weak_ptr<const InputActionPtr>> actions;
};

// Holds the actions that count in every input context that doesn't suppress them. It stands beside the event system.
class GlobalInputDispatcher final : public Component {
 public:
  // The first action that ever comes for an input gains so much priority, for good.
  static constexpr int GlobalInputPriorityOffset = 1000;

  [[nodiscard]] Subscription RegisterInput(InputActionPtr action);
  const InputActions& Actions() const { return actions; }

  RECORD(GlobalInputDispatcher);

 private:
  InputActions actions;
  std::vector<std::string> knownIds;
};

}  // namespace client::ui
