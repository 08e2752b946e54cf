#pragma once

#include <string>
#include <vector>

#include "client/ui/navigation/input_action.h"

// Components for the inputs of content/ui/input.json. Most of them do something when an input is used.

namespace platform {
class Button;
class Image;
class ScrollBar;
class Toggle;
}  // namespace platform

namespace client::ui {

// Registers input actions while this component is enabled, beginning one frame later. If `global` is true, they are
// registered with the GlobalInputDispatcher. Otherwise, this waits until input isn't blocked, and adds them to the
// input context that is active then.
class RegisterInputActions : public Component {
 public:
  std::vector<InputAction> inputActions;
  bool global = true;

  RECORD(RegisterInputActions);

 protected:
  virtual void addOwnActions() {}
  void add(InputActionPtr action);

 private:
  void onEnable() final { registering = Start(registerLater()); }
  void onDisable() final;
  Steps<Wait> registerLater();

  RoutineHandle registering;
  std::vector<Subscription> registered;
};

// Calls executeFunction() when the input `inputId` is used with keys or a gamepad.
class RegisterInputFunction : public RegisterInputActions {
 public:
  std::string inputId;
  int inputPriority = 100;
  SceneEvent<> onSuccessEvent, onFailureEvent;

  RECORD(RegisterInputFunction);

 protected:
  // Called when the input is used, with the value of an axis, or 0 from a button. Returns whether it succeeded.
  virtual bool executeFunction(float value) = 0;

 private:
  void addOwnActions() final;

  Subscription listening;
};

class TryClickButtonOnInput final : public RegisterInputFunction {
 public:
  Ref<Button> button;
  bool ignoreInteractable = false;
  // Clicks the button only while it belongs to the active input context.
  bool checkIfValidSelectable = false;

  RECORD(TryClickButtonOnInput);

 private:
  bool executeFunction(float) override;
};

class TryFlipToggleOnInput final : public RegisterInputFunction {
 public:
  Ref<Toggle> toggle;

  RECORD(TryFlipToggleOnInput);

 private:
  bool executeFunction(float) override;
};

// Scrolls when the person uses an input axis, such as a gamepad's stick. It scrolls the first scroll view on or below
// its object, as a mouse wheel would. If `scrollBar` is set, it moves that scroll bar instead, and needs no scroll
// view.
class ScrollOnAxisInput final : public RegisterInputFunction {
 public:
  float notchesPerSecond = 20;
  bool horizontal = false;
  Ref<ScrollBar> scrollBar;

  // Scrolls by this many notches of a mouse wheel.
  void Scroll(float notches);

  RECORD(ScrollOnAxisInput);

 private:
  bool executeFunction(float value) override;
};

// Makes the image on its object show the gamepad's button for an input, while the person plays with a gamepad. The
// pictures are content/ui/gamepad/<button>.
class ImageInputCue final : public Component {
 public:
  std::string inputId = "Cancel";

  RECORD(ImageInputCue);

 private:
  void onAwake() override;
  void onUpdate() override;

  Ref<Image> icon;
};

// Registers a global action for these inputs, and ends when it has run.
Steps<Wait> UntilGlobalInputAction(std::string inputId, std::vector<std::string> additionalInputIds = {});

}  // namespace client::ui
