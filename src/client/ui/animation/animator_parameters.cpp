/*
 * Drives animator parameters from scene events, the window size and random rolls. The parameters'
 * current values are read back from the animator, not from a copy. AnimParamDependencies also
 * switches the animator itself, in two stages: SetBoolHandleDependencies() notes that a disable is
 * due, and Event_DisableReady() starts the routine that carries it out.
 */
#include "client/ui/animation/animator_parameters.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "platform/animation/particles.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/entropy.h"

namespace client::ui {
namespace {

// `dice` is a copy, because the routine outlives the loop in onEnable() that starts it. The
// remainder runs from 0 to 65536, so `roll` can reach both 0 and 1. For example, 32768 gives 0.5,
// which sets 3 for a range from 2 to 4.
Steps<Wait> keepRolling(AnimationRandomizer::Randomizer dice) {
  constexpr int sides = 1 << 16;
  while (dice.animator) {
    const float roll = static_cast<float>(entropy::Next() % (sides + 1)) / sides;
    dice.animator->SetFloat(dice.param, std::lerp(dice.min, dice.max, roll));
    co_yield Seconds{dice.interval};
  }
}

}  // namespace

void SetAnimParam::Event_ToggleBoolValue() {
  for (const Ref<Animator>& animator : animators)
    if (animator) animator->SetBool(paramName, !animator->GetBool(paramName));
}

void SetAnimParam::Event_SetFloatValue(float value) {
  for (const Ref<Animator>& animator : animators)
    if (animator) animator->SetFloat(paramName, value);
}

// Writes `startsActive` even if it is false, so the parameter's earlier value is replaced. The
// animator is looked up first, because SetParameter() ignores a missing one.
void ToggleParameterBehaviour::onAwake() {
  if (!animator) animator = &OrThrow(Object().Find<Animator>());
  SetParameter(startsActive);
}

bool ToggleParameterBehaviour::IsActive() const { return animator && animator->GetBool(parameterName); }

void ToggleParameterBehaviour::SetParameter(bool active) {
  if (animator) animator->SetBool(parameterName, active);
}

void AnimationRandomizer::onEnable() {
  for (const Randomizer& dice : randomizers) Start(keepRolling(dice));
}

// The first tell() reports the initial size, and the listener reports later changes.
void AspectRatioAnimator::onStart() {
  tell();
  resizing = Window::Main().OnResized.Listen([this] { tell(); });
}

void AspectRatioAnimator::tell() const {
  const vec2 size = Window::Main().Size();
  OrThrow(Object().Find<Animator>()).SetFloat("AspectRatio", size.x / size.y);
}

void PlayParticleFromAnimationEvent::PlayParticle() const {
  for (const Ref<Particles>& each : particles)
    if (each) each->Play();
}

// Uses only the value field that `paramType` selects; a trigger uses none.
void AnimationParameter::Set(Animator& animator) const {
  switch (paramType) {
    case ParameterType::Float:
      return animator.SetFloat(name, floatValue);
    case ParameterType::Int:
      return animator.SetInt(name, intValue);
    case ParameterType::Bool:
      return animator.SetBool(name, boolValue);
    case ParameterType::Trigger:
      return animator.SetTrigger(name);
  }
}

bool AnimParamDependencies::dependsOn(const std::string& parameter) const {
  return !parameter.empty() && std::ranges::count(animatorDependencies, parameter) > 0;
}

// The caller must make sure that there is an animator. Empty names are skipped, so an empty
// `ignored` excludes no parameter.
bool AnimParamDependencies::anyDependenciesEnabled(const std::string& ignored) const {
  return std::ranges::any_of(animatorDependencies, [&](const std::string& name) {
    return !name.empty() && name != ignored && animator()->GetBool(name);
  });
}

void AnimParamDependencies::HandleDependencies() {
  if (animator()) animator()->SetEnabled(anyDependenciesEnabled({}));
}

// If A and B are listed and both are true, setting A to false finds B, and the animator stays
// enabled. Setting B to false then finds nothing, so `waitingForDisable` is set, but the animator
// runs on.
void AnimParamDependencies::SetBoolHandleDependencies(const std::string& parameter, bool value) {
  if (!animator() || parameter.empty()) return;
  const bool depends = dependsOn(parameter);
  // The animator still holds the old value of `parameter` here, so the search must leave it out.
  const bool runs = depends && !value ? anyDependenciesEnabled(parameter) : depends || animator()->Enabled();
  if (runs) animator()->SetEnabled(true);
  waitingForDisable = !runs;
  animator()->SetBool(parameter, value);
}

void AnimParamDependencies::Event_DisableReady() {
  if (waitingForDisable) Start(disableLater());
}

// Checks the flag again after two frames, because a dependency that was set to true meanwhile has
// cleared it. Clearing it here also leaves nothing to do for a second routine from a repeated
// event.
Steps<Wait> AnimParamDependencies::disableLater() {
  co_yield NextFrame{};
  co_yield NextFrame{};
  if (std::exchange(waitingForDisable, false) && animator()) animator()->SetEnabled(false);
}

DESCRIBE_RECORD(AnimationParameter, void, MEMBER(name, "name"), MEMBER(paramType, "paramType"),
                MEMBER(floatValue, "floatValue"), MEMBER(intValue, "intValue"), MEMBER(boolValue, "boolValue"))
DESCRIBE_RECORD(AnimParamDependencies, void, MEMBER(animatorDependencies, "animatorDependencies"),
                OPERATION(HandleDependencies, "HandleDependencies"),
                OPERATION(Event_DisableReady, "Event_DisableReady"))
DESCRIBE_RECORD(AspectRatioAnimator, void)
DESCRIBE_RECORD(PlayParticleFromAnimationEvent, void, MEMBER(particles, "particles"),
                OPERATION(PlayParticle, "PlayParticle"))
// The operations for triggers and integers call the functions for booleans and floats, because an animator stores a
// trigger like a boolean and an integer like a float.
DESCRIBE_RECORD(SetAnimParam, void, MEMBER(animators, "animators"), MEMBER(paramName, "paramName"),
                OPERATION(Event_SetBoolValue, "Event_SetBoolValue"), OPERATION(Event_SetBoolTrue, "Event_SetBoolTrue"),
                OPERATION(Event_SetBoolFalse, "Event_SetBoolFalse"),
                OPERATION(Event_ToggleBoolValue, "Event_ToggleBoolValue"),
                OPERATION(Event_SetBoolTrue, "Event_SetTrigger"), OPERATION(Event_SetBoolFalse, "Event_ResetTrigger"),
                OPERATION(Event_SetFloatValue, "Event_SetFloatValue"),
                OPERATION(Event_SetFloatValue, "Event_SetIntValue"))
DESCRIBE_RECORD(ToggleParameterBehaviour, void, MEMBER(parameterName, "parameterName"),
                MEMBER(startsActive, "startsActive"), MEMBER(animator, "animator"), OPERATION(Toggle, "Toggle"),
                OPERATION(SetParameter, "SetParameter"), OPERATION(SetParameterInverse, "SetParameterInverse"))
DESCRIBE_RECORD(AnimationRandomizer::Randomizer, void, MEMBER(animator, "animator"), MEMBER(param, "param"),
                MEMBER(interval, "interval"), MEMBER(min, "min"), MEMBER(max, "max"))
DESCRIBE_RECORD(AnimationRandomizer, void, MEMBER(randomizers, "randomizers"))

}  // namespace client::ui
