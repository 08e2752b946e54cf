#pragma once

#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace platform {
class Animator;
}

namespace client::ui {

// Lets the events of a scene file set one parameter of some animators.
class SetAnimParam final : public Component {
 public:
  std::vector<Ref<Animator>> animators;
  std::string paramName;

  void Event_SetBoolValue(bool value) { Event_SetFloatValue(value); }
  void Event_SetBoolTrue() { Event_SetBoolValue(true); }
  void Event_SetBoolFalse() { Event_SetBoolValue(false); }
  void Event_ToggleBoolValue();
  void Event_SetFloatValue(float value);

  RECORD(SetAnimParam);
};

// Switches a boolean of an animator; without one named, of that on its object.
class ToggleParameterBehaviour final : public Component {
 public:
  std::string parameterName = "ParamName";
  bool startsActive = false;
  Ref<Animator> animator;

  bool IsActive() const;
  void Toggle() { SetParameter(!IsActive()); }
  void SetParameter(bool active);
  void SetParameterInverse(bool active) { SetParameter(!active); }

  RECORD(ToggleParameterBehaviour);

 private:
  void onAwake() override;
};

// Gives parameters new values by chance every so often, so that things of one kind don't move in step.
class AnimationRandomizer final : public Component {
 public:
  struct Randomizer {
    Ref<Animator> animator;
    std::string param = "Random";
    float interval = 0;
    float min = 0;
    float max = 1;

    RECORD(Randomizer);
  };
  std::vector<Randomizer> randomizers;

  RECORD(AnimationRandomizer);

 private:
  void onEnable() override;
  void onDisable() override { StopRoutines(); }
};

}  // namespace client::ui
