#pragma once

#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {
class Particles;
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

// Tells the animator on its object how wide the window is for its height, in the parameter "AspectRatio".
class AspectRatioAnimator final : public Component {
 public:
  RECORD(AspectRatioAnimator);

 private:
  void onStart() override;
  void tell() const;

  Subscription resizing;
};

// Lets a clip set particles off.
class PlayParticleFromAnimationEvent final : public Component {
 public:
  std::vector<Ref<Particles>> particles;

  void PlayParticle() const;

  RECORD(PlayParticleFromAnimationEvent);
};

// A parameter with the value to give it, as content.
struct AnimationParameter {
  std::string name;
  ParameterType paramType = ParameterType::Bool;
  float floatValue = 0;
  int intValue = 0;
  bool boolValue = false;

  void Set(Animator& animator) const;

  RECORD(AnimationParameter);
};

// Lets the animator on its object rest while none of some booleans is on. It rests only once the clip that follows the
// last of them has called Event_DisableReady.
class AnimParamDependencies final : public Component {
 public:
  std::vector<std::string> animatorDependencies;

  // At once: for the start.
  void HandleDependencies();
  void SetBoolHandleDependencies(const std::string& parameter, bool value);
  void Event_DisableReady();

  RECORD(AnimParamDependencies);

 private:
  Animator* animator() const { return Object().Find<Animator>(); }
  bool dependsOn(const std::string& parameter) const;
  bool anyDependenciesEnabled(const std::string& ignored) const;
  Steps<Wait> disableLater();

  bool waitingForDisable = false;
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
