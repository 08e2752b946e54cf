/*
 * Turns clicks and hovering into animations and new objects. ClickFXAnimator doesn't listen for
 * clicks itself: PlaymatPhysicsInput calls it once it knows whether the click chose something.
 */
#include "client/match/input/pointer_effects.h"

#include "client/core/scene/or_throw.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::match {

void ClickFXAnimator::HandleClickEvent(bool wasSelection) const {
  if (animator) animator->SetTrigger(wasSelection ? selectClickParam : tickleClickParam);
}

void InstantiateTemplateOnClick::Clicked(PointerData& pointer) {
  // `rawPressed` must be the land itself, so a press on one of its children doesn't count either.
  if (pointer.dragging || pointer.rawPressed != land) return;
  SceneObject& made = OrThrow(templateObject.get()).Instantiate(&Object());
  TransformOf(made).SetPosition(pointer.pressRaycast.point);
}

// Also called with false from onDisable(), because otherwise the boolean could stay set when the
// object is disabled under the pointer.
void HinterZarq::show(bool on) const {
  if (animator) animator->SetBool(mouseoverName, on);
}

DESCRIBE_RECORD(ClickFXAnimator, void, MEMBER(animator, "animator"), MEMBER(tickleClickParam, "tickleClickParam"),
                MEMBER(selectClickParam, "selectClickParam"))
DESCRIBE_RECORD(HoverableSelectionItem, void, MEMBER(pointerEnter, "pointerEnter"), MEMBER(pointerExit, "pointerExit"))
DESCRIBE_RECORD(InstantiateTemplateOnClick, void, MEMBER(templateObject, "templateObject"), MEMBER(land, "land"))
DESCRIBE_RECORD(HinterZarq, void, MEMBER(animator, "animator"), MEMBER(mouseoverName, "mouseoverName"))

}  // namespace client::match
