/*
 * Compares enableColliders with its last value in each update and passes on only changes, to
 * colliders on inactive objects too; a collider added later keeps its state until the next change.
 */
#include "framework/ui/pointing/child_collider_disabler.h"

#include <utility>

#include "foundation/json/json.h"
#include "platform/scene/collider.h"
#include "runtime/scene_object.h"

namespace framework::ui {

void ChildColliderDisabler::onUpdate() {
  if (std::exchange(lastEnabled, enableColliders) == enableColliders) return;
  for (BoxCollider* collider : Object().FindAllBelow<BoxCollider>(Inactive::Include))
    collider->SetEnabled(enableColliders);
}

DESCRIBE_RECORD(ChildColliderDisabler, void, MEMBER(enableColliders, "enableColliders"))

}  // namespace framework::ui
