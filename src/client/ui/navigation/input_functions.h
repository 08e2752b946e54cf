#pragma once

#include <string>
#include <vector>

#include "client/ui/navigation/input_action.h"

// Components that give an input of content/ui/input.json a meaning while they are enabled.

namespace platform {
class Button;
class Image;
class ScrollBar;
class Toggle;
}  // namespace platform

namespace client::ui {

// Its actions are live from the frame after it was enabled: everywhere, or else, once what opens can be used, in the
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

// One input of keys or gamepads calls a function of the subclass.
class RegisterInputFunction : public RegisterInputActions {
 public:
  std::string inputId;
  int inputPriority = 100;
  SceneEvent<> onSuccessEvent, onFailureEvent;

  RECORD(RegisterInputFunction);

 protected:
  // Gets the value of an axis, and answers whether it could do its work.
  virtual bool executeFunction(float value) = 0;

 private:
  void addOwnActions() final;

  Subscription listening;
};

class TryClickButtonOnInput final : public RegisterInputFunction {
 public:
  Ref<Button> button;
  bool ignoreInteractable = false;
  // Only while the button belongs to the active input context.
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

// An axis scrolls the first scroll view on its object or below it, as a wheel would, or else moves a scroll bar that
// has no view.
class ScrollOnAxisInput final : public RegisterInputFunction {
 public:
  float notchesPerSecond = 20;
  bool horizontal = false;
  Ref<ScrollBar> scrollBar;

  // By so many notches.
  void Scroll(float notches);

  RECORD(ScrollOnAxisInput);

 private:
  bool executeFunction(float value) override;
};

// Has the image on its object show the gamepad's button for an input, while the person plays with a gamepad. The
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

// Ends when one of these inputs has fired as a global action.
Steps<Wait> UntilGlobalInputAction(std::string inputId, std::vector<std::string> additionalInputIds = {});

}  // namespace client::ui
