#include "client/match/input/pointer_effects.h"

#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void ClickFXAnimator::HandleClickEvent(bool wasSelection) const {
  if (animator) animator->SetTrigger(wasSelection ? selectClickParam : tickleClickParam);
}

void HinterZarq::show(bool on) const {
  if (animator) animator->SetBool(mouseoverName, on);
}

DESCRIBE_RECORD(ClickFXAnimator, void, MEMBER(animator, "animator"), MEMBER(tickleClickParam, "tickleClickParam"),
                MEMBER(selectClickParam, "selectClickParam"))
DESCRIBE_RECORD(HoverableSelectionItem, void, MEMBER(pointerEnter, "pointerEnter"), MEMBER(pointerExit, "pointerExit"))
DESCRIBE_RECORD(HinterZarq, void, MEMBER(animator, "animator"), MEMBER(mouseoverName, "mouseoverName"))

}  // namespace client::match
