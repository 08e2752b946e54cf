#include "client/match/moves/effect_units.h"

#include <algorithm>

#include "client/match/views/flavored_views.h"
#include "client/ui/moves/path_animator.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::match {

UnitView& KavonVFXUnitProvider::GetVFXUnit(const KavonMoveContext& context) {
  return *OrThrow(Object().Find<FlavoredUnitViewProvider>()).GetUnitView(WithMoveContext({}, context), true);
}

SceneObject* EntityFXLocator::GetFXTransform(const std::string& fxName) const {
  const auto found =
      std::ranges::find(fendrilAnchors.rbegin(), fendrilAnchors.rend(), fxName, &FendrilAnchorInfo::fxName);
  return found == fendrilAnchors.rend() ? nullptr : found->fendrilAnchor.Get();
}

void EntityFXLocator::TryPlayFX(const std::string& fxName) const {
  const auto found = std::ranges::find(fxAnimators.rbegin(), fxAnimators.rend(), fxName, &FXAnimatorInfo::fxName);
  if (found == fxAnimators.rend()) return;
  for (const AnimatorTrigger& each : found->fxAnimators)
    if (each.fxAnimator && !each.triggerName.empty()) each.fxAnimator->SetTrigger(each.triggerName);
}

Steps<Wait> SetAttachedUnitAnimParam::whenAnimated(std::function<void(Animator&)> set) {
  while (const UnitView* unit = OrThrow(Object().Find<PathAnimator>()).Unit()) {
    if (auto* animator = unit->Object().FindBelow<Animator>()) co_return set(*animator);
    co_yield NextFrame{};
  }
}

void SetAttachedUnitAnimParam::Event_SetTrue(const std::string& parameter) {
  Start(whenAnimated([parameter](Animator& animator) { animator.SetBool(parameter, true); }));
}

void SetAttachedUnitAnimParam::Event_SetFalse(const std::string& parameter) {
  Start(whenAnimated([parameter](Animator& animator) { animator.SetBool(parameter, false); }));
}

void SetAttachedUnitAnimParam::Event_SetTrigger(const std::string& parameter) {
  Start(whenAnimated([parameter](Animator& animator) { animator.SetTrigger(parameter); }));
}

void SetAttachedUnitAnimParam::Event_ResetTrigger(const std::string& parameter) {
  Start(whenAnimated([parameter](Animator& animator) { animator.ResetTrigger(parameter); }));
}

DESCRIBE_RECORD(KavonVFXUnitProvider, void)
DESCRIBE_RECORD(FendrilAnchorInfo, void, MEMBER(fxName, "fxName"), MEMBER(fendrilAnchor, "fendrilAnchor"))
DESCRIBE_RECORD(AnimatorTrigger, void, MEMBER(triggerName, "triggerName"), MEMBER(fxAnimator, "fxAnimator"))
DESCRIBE_RECORD(FXAnimatorInfo, void, MEMBER(fxName, "fxName"), MEMBER(fxAnimators, "fxAnimators"))
DESCRIBE_RECORD(EntityFXLocator, void, MEMBER(fendrilAnchors, "fendrilAnchors"), MEMBER(fxAnimators, "fxAnimators"))
DESCRIBE_RECORD(SetAttachedUnitAnimParam, void, OPERATION(Event_SetTrue, "Event_SetTrue"),
                OPERATION(Event_SetFalse, "Event_SetFalse"), OPERATION(Event_SetTrigger, "Event_SetTrigger"),
                OPERATION(Event_ResetTrigger, "Event_ResetTrigger"))

}  // namespace client::match
