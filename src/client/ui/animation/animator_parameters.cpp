#include "client/ui/animation/animator_parameters.h"

#include <cmath>

#include "client/core/scene/or_throw.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "runtime/entropy.h"

namespace client::ui {
namespace {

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

// To an animator a trigger is a boolean, and a whole number a number.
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
