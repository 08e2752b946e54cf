#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/ui/navigation/input_action.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointers.h"
#include "platform/ui/selectable.h"

// The client's two input modules. Both stand beside the event system, as content/ui/event_system.json has them, and the
// one whose devices were used last is at work.

namespace client::ui {

class AxialSelectionNavigator;
class InputContextManager;
class InputDetector;

// While one of these says so, no input is handled at all: no pointer, no key, no action.
class ILockInputProcessing {
 public:
  virtual ~ILockInputProcessing() = default;
  virtual bool InputLocked() const = 0;

 private:
  const Listed<ILockInputProcessing> listed{*this};
};
bool InputIsLocked();

// What both do with a frame: the selected object has the first say, then the module's own dispatch; input that neither
// took runs the input actions.
class CompositeInputModule : public InputModule, public ITypedInputModule {
 public:
  // Without it, only ForceActivate() wakes the module.
  bool CanActivate = true;

  // It becomes the active one in the next frame.
  void ForceActivate() { forceActivation = true; }
  bool ShouldActivate() final { return std::exchange(forceActivation, false) || (CanActivate && wakes()); }

  // Whether other controls than text fields stay selected.
  virtual bool AllowPersistentSelection() const = 0;
  // What a finger or a button of the mouse does; none for one that isn't there.
  virtual const PointerData* PointerForIndex(int /*pointerID*/) const { return nullptr; }
  // What the mouse has gone to: nothing that came to lie under it while it was at rest.
  virtual SceneObject* MouseRestsOn() const { return nullptr; }

  void Process() final;
  bool IsPointerOverObject(int pointerID) const final;

  RECORD(CompositeInputModule);

 protected:
  // Whether this frame's input is for this module.
  virtual bool wakes() const = 0;
  // Turns this frame's input into events. Answers whether that has used it up.
  virtual bool dispatch() = 0;
  void onAwake() override;
  // What this input does now, or none.
  InputActionPtr actionFor(std::string_view inputId) const;

  Ref<InputDetector> detector;
  Ref<InputContextManager> contexts;

 private:
  void executeInputActions();
  void executeInput(std::string_view inputId, float value);

  Ref<GlobalInputDispatcher> globalInput;
  bool forceActivation = false;
};

// For the mouse and the first finger.
class MouseOrTouchInputModule final : public CompositeInputModule {
 public:
  std::string TypeIdentifier() const override { return MouseOrTouchModule; }
  bool AllowPersistentSelection() const override { return false; }
  const PointerData* PointerForIndex(int pointerID) const override { return pointers.Find(pointerID); }
  SceneObject* MouseRestsOn() const override { return pointers.MouseRestsOn(); }
  void KeepFingersFromClicking() { pointers.KeepFingersFromClicking(); }

  void Activate() override;
  void Deactivate() override;

  RECORD(MouseOrTouchInputModule);

 private:
  bool wakes() const override;
  bool dispatch() override;

  static TypedID entityAt(const SceneObject& object);

  Pointers pointers{entityAt};
};

// For whatever opens under a finger: who reads it wants to press nothing.
void KeepFingersFromClicking();

// For gamepads and keys. The input that wakes it only shows where the selection is.
class GamepadInputModule final : public CompositeInputModule {
 public:
  float moveEventsAllowedPerSecond = 10;

  std::string TypeIdentifier() const override { return GamepadModule; }
  bool AllowPersistentSelection() const override { return true; }

  void Activate() override;
  void Deactivate() override;

  RECORD(GamepadInputModule);

 private:
  void onAwake() override;
  bool wakes() const override;
  bool dispatch() override;
  int groupWanted() const;
  bool sendMove();

  Ref<AxialSelectionNavigator> navigator;
  // While a direction is held: when the selected control hears of it again.
  std::optional<double> nextMoveEvent;
  bool moveWasUsed = false;
};

}  // namespace client::ui
