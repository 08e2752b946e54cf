/*
 * Finds the unit that carries an effect, the object in a view where it appears, and the animators
 * it sets off. The lookups by effect name go through the lists of the view's EntityFXLocator, and
 * FXPlaceIn() builds on them with a fallback of its own.
 */
#include "client/match/moves/effect_units.h"

#include <algorithm>

#include "client/match/views/flavored_views.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::match {

UnitView& KavonVFXUnitProvider::GetVFXUnit(const KavonMoveContext& context) {
  return *OrThrow(Object().Find<FlavoredUnitViewProvider>()).GetUnitView(WithMoveContext({}, context), true);
}

SceneObject* EntityFXLocator::GetFXTransform(const std::string& fxName) const {
  // Searches from the back, so that the last of several entries with the same name is found first.
  const auto found =
      std::ranges::find(fendrilAnchors.rbegin(), fendrilAnchors.rend(), fxName, &FendrilAnchorInfo::fxName);
  return found == fendrilAnchors.rend() ? nullptr : found->fendrilAnchor.Get();
}

void EntityFXLocator::TryPlayFX(const std::string& fxName) const {
  const auto found = std::ranges::find(fxAnimators.rbegin(), fxAnimators.rend(), fxName, &FXAnimatorInfo::fxName);
  if (found == fxAnimators.rend()) return;
  // Only the entry that was found is played; triggers of earlier entries with the same name are
  // not added. An incomplete trigger is skipped, and the others still fire.
  for (const AnimatorTrigger& each : found->fxAnimators)
    if (each.fxAnimator && !each.triggerName.empty()) each.fxAnimator->SetTrigger(each.triggerName);
}

// Searches all of a unit, but only the top object of a pile. A locator on an object below belongs to a piece in the
// pile.
const EntityFXLocator* EntityFXLocator::Of(const EntityView& view) {
  return dynamic_cast<const UnitView*>(&view) ? view.Object().FindBelow<EntityFXLocator>()
                                              : view.Object().Find<EntityFXLocator>();
}

SceneObject& FXPlaceIn(EntityView& view, const std::string& fxName) {
  const EntityFXLocator* locator = EntityFXLocator::Of(view);
  // Null if there is no locator, if it doesn't know the name, or if the entry's anchor is null.
  // All three end at the view's own object.
  SceneObject* place = locator ? locator->GetFXTransform(fxName) : nullptr;
  return place ? *place : view.Object();
}

DESCRIBE_RECORD(KavonVFXUnitProvider, void)
DESCRIBE_RECORD(FendrilAnchorInfo, void, MEMBER(fxName, "fxName"), MEMBER(fendrilAnchor, "fendrilAnchor"))
DESCRIBE_RECORD(AnimatorTrigger, void, MEMBER(triggerName, "triggerName"), MEMBER(fxAnimator, "fxAnimator"))
DESCRIBE_RECORD(FXAnimatorInfo, void, MEMBER(fxName, "fxName"), MEMBER(fxAnimators, "fxAnimators"))
DESCRIBE_RECORD(EntityFXLocator, void, MEMBER(fendrilAnchors, "fendrilAnchors"), MEMBER(fxAnimators, "fxAnimators"))

}  // namespace client::match
