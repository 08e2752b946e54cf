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

// The client's two input modules. content/ui/event_system.json puts both on the event system's object. The one whose
// devices were used last is active.

namespace client::ui {

class AxialSelectionNavigator;
class InputContextManager;
class InputDetector;

// While InputLocked() of any of these returns true, the input modules handle no input: no pointer, no key, no action.
// But the InputManager still sends its events.
class ILockInputProcessing {
 public:
  virtual ~ILockInputProcessing() = default;
  virtual bool InputLocked() const = 0;

 private:
  const Listed<ILockInputProcessing> listed{*this};
};
bool InputIsLocked();

// The base class of the two input modules: one for pointers, one for gamepads and keys. In each frame, the selected
// object gets the input first, then the module's dispatch(). If dispatch() doesn't use it, the input actions run. In
// the module for gamepads and keys, input that the selected object has used goes no further.
class CompositeInputModule : public InputModule, public ITypedInputModule {
 public:
  // If this is false, the use of its devices doesn't activate the module.
  bool CanActivate = true;

  // Makes this the active module in the next frame.
  void ForceActivate() { forceActivation = true; }
  bool ShouldActivate() final { return std::exchange(forceActivation, false) || (CanActivate && wakes()); }

  // Returns whether controls of all kinds can stay selected while this module is active. If this is false, only text
  // fields can.
  virtual bool AllowPersistentSelection() const = 0;
  // Returns the state of a finger or a button of the mouse, or nullptr if it doesn't exist.
  virtual const PointerData* PointerForIndex(int /*pointerID*/) const { return nullptr; }
  // Returns what the person has moved the mouse to, or nullptr. What has appeared under the resting mouse doesn't
  // count.
  virtual SceneObject* MouseRestsOn() const { return nullptr; }

  void Process() final;
  bool IsPointerOverObject(int pointerID) const final;

  RECORD(CompositeInputModule);

 protected:
  // Returns whether this frame's input should activate this module.
  virtual bool wakes() const = 0;
  // Turns this frame's input into events. Returns whether that has used it up.
  virtual bool dispatch() = 0;
  void onAwake() override;
  // Returns the action that this input would run now, or nullptr.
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

// Keeps the fingers that are down now from clicking. Call this when something opens under a finger: the person wants to
// read it, not to press anything.
void KeepFingersFromClicking();

// For gamepads and keys. The input that activates it does nothing but show where the selection is.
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
  // While the person holds a direction, it is sent to the selected control again and again. This is the time of the
  // next repetition, in UnscaledTime(). If it is nullopt, the next direction is sent at once.
  std::optional<double> nextMoveEvent;
  bool moveWasUsed = false;
};

}  // namespace client::ui
