/*
 * Changes animators, fog, images and other scene objects on behalf of animation clips. Some
 * components act only when one of their operations is called, such as the Event_ methods, while
 * others copy their fields to the scene in each frame or act once at a moment of their life. The
 * copying ones hold values that a clip can animate, and their update methods carry these over to
 * the fog or a shader. The descriptions at the end give the fields and operations their names for
 * JSON.
 */
#include "client/ui/animation/scene_helpers.h"

#include <algorithm>
#include <iterator>

#include "client/core/scene/or_throw.h"
#include "platform/animation/animator.h"
#include "platform/drawing/drawable.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"
#include "runtime/log.h"

namespace client::ui {

// Hashes the name once, then calls the passed function for each animator that qualifies. Empty
// entries, inactive animators and those without the parameter are skipped silently, so a
// misspelled name has no effect and no message. Inside, `change` means the passed function, which
// hides the method of the same name.
template <class Change>
void SetAnyAnimParam::change(const std::string& name, Change&& change) const {
  const int hash = ParameterHash(name);
  for (const Ref<Animator>& animator : animators)
    if (animator && animator->Object().ActiveInHierarchy() && animator->FindParameter(hash)) change(*animator, hash);
}

void SetAnyAnimParam::Event_SetBoolTrue(std::string name) {
  change(name, [](Animator& animator, int parameter) { animator.SetBool(parameter, true); });
}
void SetAnyAnimParam::Event_SetBoolFalse(std::string name) {
  change(name, [](Animator& animator, int parameter) { animator.SetBool(parameter, false); });
}
// Each animator flips its own value. If one has true and another false, they are still opposite
// afterwards.
void SetAnyAnimParam::Event_ToggleBoolValue(std::string name) {
  change(name, [](Animator& animator, int parameter) { animator.SetBool(parameter, !animator.GetBool(parameter)); });
}
void SetAnyAnimParam::Event_SetTrigger(std::string name) {
  change(name, [](Animator& animator, int parameter) { animator.SetTrigger(parameter); });
}
void SetAnyAnimParam::Event_ResetTrigger(std::string name) {
  change(name, [](Animator& animator, int parameter) { animator.ResetTrigger(parameter); });
}

// For example, with increaseProbabilityAt = 3 and percentageIncrease = 0.1, clicks 1 and 2 only
// count. Clicks 3 to 5 add 0.1 each, click 6 adds 0.15 and click 7 adds 0.225.
void ClickCounter::AddToClickCounter() {
  Animator& animator = OrThrow(Object().Find<Animator>());
  ++currentClicks;
  if (currentClicks >= increaseProbabilityAt) {
    // The step grows before it is added, and it keeps its new size for the next click, so the
    // growth compounds.
    if (currentClicks >= 2 * increaseProbabilityAt) step *= 1.5f;
    animator.SetFloat(randomizedParameterName, animator.GetFloat(randomizedParameterName) + step);
  }
  animator.SetInt(clickParameterName, currentClicks);
}

// Sets the step back too, or else the growth from earlier clicks would carry over into the new
// count. The animator isn't touched here: it gets the number, plus one, with the next
// AddToClickCounter().
void ClickCounter::SetClickCounterTo(int clicks) {
  currentClicks = clicks;
  step = percentageIncrease;
}

void SetImageAlphaOnDisable::onDisable() {
  if (!image) return;
  Color color = image->Tint();
  color.a = alpha;
  image->SetTint(color);
}

// Starting from the current fog keeps the first update from changing anything. Otherwise the
// default `show`, false, would turn the fog off.
void AnimateFogSettings::onEnable() {
  const Fog& fog = SceneFog();
  show = fog.on;
  color = fog.color;
  mode = fog.mode;
  startDistance = fog.startDistance;
  endDistance = fog.endDistance;
  density = fog.density;
}

// `show` and `mode` have no value that means "leave it", so they are written in every call. Zero
// counts as a real number: a density of 0 is copied, -1 isn't. Opaque black, {0, 0, 0, 1}, is
// copied as well.
void AnimateFogSettings::ForceUpdate() const {
  Fog& fog = SceneFog();
  fog.on = show;
  fog.mode = mode;
  if (color != Color{0, 0, 0, 0}) fog.color = color;
  if (startDistance >= 0) fog.startDistance = startDistance;
  if (endDistance >= 0) fog.endDistance = endDistance;
  if (density >= 0) fog.density = density;
}

Steps<Wait> DestroyAfter::destroy() {
  co_yield Seconds{destroyTime};
  Object().Destroy();
}

// Destroys only the first target with exactly this name, in the order of the list.
void DestroyAt::Event_DestroyTargetNamed(std::string name) {
  const auto named =
      std::ranges::find_if(targets, [&](const Ref<SceneObject>& target) { return target && target->Name() == name; });
  if (named != targets.end())
    (*named)->Destroy();
  else
    LogWarning("{} has no target named {} to destroy", Name(), name);
}

void DestroyAt::Event_DestroyAllTargets() {
  for (const Ref<SceneObject>& target : targets)
    if (target) target->Destroy();
}

// With three targets, the indices 0 to 2 are valid, and 3 is logged. An empty entry at a valid
// index is passed over without a message.
void DetachTarget::Event_DetachIndex(int index) {
  if (index < 0 || index >= std::ssize(targets))
    return LogWarning("No detach target defined for {} at index {}", Object().Name(), index);
  const Ref<SceneObject>& target = targets[index];
  if (!target) return;
  // Also switches the target on, so one that was kept inactive until this moment can appear.
  target->SetActive(true);
  target->SetParent(nullptr);
}

// The place at awake counts as the first face, wherever that is. Since it is a local position,
// moving a parent doesn't change the face.
void AnimatedFaceSheetController::onAwake() { zeroPosition = TransformOf(*this).LocalPosition(); }

void AnimatedFaceSheetController::onUpdate() {
  if (!target) return;
  // If the object began at x = 2 and the clip moves it to 2.25, `_UVX` becomes 0.25. The z axis
  // has no effect.
  const vec3 way = TransformOf(*this).LocalPosition() - zeroPosition;
  target->SetShaderValue("_UVX", vec4(way.x, 0, 0, 0));
  target->SetShaderValue("_UVY", vec4(way.y, 0, 0, 0));
}

// The image is required, and is looked up anew in each frame.
void ExposeImageProperty::onLateUpdate() {
  OrThrow(Object().Find<Image>()).SetShaderValue(property, vec4(floatValue, 0, 0, 0));
}

// Taken once, then written back in every late update, which undoes turns made earlier in the
// frame.
void RotateLock::onAwake() { rotation = TransformOf(*this).Rotation(); }
void RotateLock::onLateUpdate() { TransformOf(*this).SetRotation(rotation); }

// The quoted names are the ones used outside the code, so a member can be renamed here as long as
// its string stays. Running state such as the click count isn't listed.
DESCRIBE_RECORD(SetAnyAnimParam, void, MEMBER(animators, "animators"),
                OPERATION(Event_SetBoolTrue, "Event_SetBoolTrue"), OPERATION(Event_SetBoolFalse, "Event_SetBoolFalse"),
                OPERATION(Event_ToggleBoolValue, "Event_ToggleBoolValue"),
                OPERATION(Event_SetTrigger, "Event_SetTrigger"), OPERATION(Event_ResetTrigger, "Event_ResetTrigger"))
DESCRIBE_RECORD(ClickCounter, void, MEMBER(increaseProbabilityAt, "increaseProbabilityAt"),
                MEMBER(randomizedParameterName, "randomizedParameterName"),
                MEMBER(clickParameterName, "clickParameterName"), MEMBER(percentageIncrease, "percentageIncrease"),
                OPERATION(AddToClickCounter, "AddToClickCounter"), OPERATION(SetClickCounterTo, "SetClickCounterTo"))
DESCRIBE_RECORD(SetImageAlphaOnDisable, void, MEMBER(image, "image"), MEMBER(alpha, "alpha"))
DESCRIBE_RECORD(AnimateFogSettings, void, MEMBER(show, "show"), MEMBER(color, "color"), MEMBER(mode, "mode"),
                MEMBER(startDistance, "startDistance"), MEMBER(endDistance, "endDistance"), MEMBER(density, "density"),
                OPERATION(ForceUpdate, "ForceUpdate"))
DESCRIBE_RECORD(DestroyAfter, void, MEMBER(destroyTime, "destroyTime"))
DESCRIBE_RECORD(DestroyAt, void, MEMBER(targets, "targets"),
                OPERATION(Event_DestroyTargetNamed, "Event_DestroyTargetNamed"),
                OPERATION(Event_DestroyAllTargets, "Event_DestroyAllTargets"))
DESCRIBE_RECORD(DetachTarget, void, MEMBER(targets, "targets"), OPERATION(Event_DetachIndex, "Event_DetachIndex"))
DESCRIBE_RECORD(AnimatedFaceSheetController, void, MEMBER(target, "target"))
DESCRIBE_RECORD(ExposeImageProperty, void, MEMBER(property, "property"), MEMBER(floatValue, "floatValue"))
DESCRIBE_RECORD(RotateLock, void)

}  // namespace client::ui
