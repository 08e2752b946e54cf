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

// Lets the events of a scene file, such as a click, set one parameter of some animators.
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

// Switches a boolean parameter of `animator`. If `animator` isn't set, uses the animator on its own object.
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

// Sets the parameter "AspectRatio" of the animator on its object to the width of the window divided by its height.
class AspectRatioAnimator final : public Component {
 public:
  RECORD(AspectRatioAnimator);

 private:
  void onStart() override;
  void tell() const;

  Subscription resizing;
};

// Lets an animation clip start particles.
class PlayParticleFromAnimationEvent final : public Component {
 public:
  std::vector<Ref<Particles>> particles;

  void PlayParticle() const;

  RECORD(PlayParticleFromAnimationEvent);
};

// An animator parameter and a value for it, as scene files describe them.
struct AnimationParameter {
  std::string name;
  ParameterType paramType = ParameterType::Bool;
  float floatValue = 0;
  int intValue = 0;
  bool boolValue = false;

  void Set(Animator& animator) const;

  RECORD(AnimationParameter);
};

// Enables the animator on its object only while at least one of the parameters in `animatorDependencies` is true. Set
// these parameters with SetBoolHandleDependencies(). When the last of them becomes false, the animator isn't disabled
// at once, because it may have to play an animation for that change. The animation's clip must call
// Event_DisableReady() at its end, which disables the animator.
class AnimParamDependencies final : public Component {
 public:
  std::vector<std::string> animatorDependencies;

  // Enables or disables the animator at once, to match the current parameters. Call this once at the start, because the
  // initial values aren't checked otherwise.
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

// Sets parameters to random values at regular intervals, so that objects of the same kind don't move in step.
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
