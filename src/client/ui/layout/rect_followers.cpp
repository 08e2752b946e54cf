/*
 * Derives the size and center of a box collider and of an object's bounds from the object's
 * rectangle, and can switch a canvas group on for the rest of a frame. The collider is updated at
 * each late update, whereas the bounds are computed when asked for.
 */
#include "client/ui/layout/rect_followers.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

// The call at the end fits the collider at once, instead of at the first late update.
void RectTransformBoxColliderSync::onAwake() {
  collider = &OrThrow(Object().Find<BoxCollider>());
  onLateUpdate();
}

void RectTransformBoxColliderSync::onLateUpdate() {
  if (!collider) return;
  const Rect& area = RectOf(*this).Area();
  // A rectangle has no depth, so the collider keeps its own.
  collider->size = {area.Size(), collider->size.z};
  collider->center = {area.Center(), collider->center.z};
}

platform::Bounds RectTransformBounds::Bounds() const {
  const Rect& area = RectOf(*this).Area();
  return {vec3(area.Center(), 0), vec3(area.Size() / 2.0f, 0)};
}

DESCRIBE_RECORD(RectTransformBoxColliderSync, void)
DESCRIBE_RECORD(RectTransformBounds, void, MEMBER(gizmoColor, "gizmoColor"))

void RecycleCanvasGroupNonInteractable::Event_ResetGroupForNonInteractable() {
  CanvasGroup& group = OrThrow(Object().Find<CanvasGroup>());
  // This also holds while an earlier call is still in effect, so a second routine isn't started.
  if (group.interactable) return;
  group.interactable = true;
  recycling = Start(switchOffAgain());
}

Steps<Wait> RecycleCanvasGroupNonInteractable::switchOffAgain() {
  co_yield EndOfFrame{};
  Object().Find<CanvasGroup>()->interactable = false;
}

void RecycleCanvasGroupNonInteractable::onDisable() {
  if (recycling.Ended()) return;
  // The stopped routine can't take its last step any more. Without doing it here, the group would
  // stay interactable.
  recycling.Stop();
  Object().Find<CanvasGroup>()->interactable = false;
}

DESCRIBE_RECORD(RecycleCanvasGroupNonInteractable, void,
                OPERATION(Event_ResetGroupForNonInteractable, "Event_ResetGroupForNonInteractable"))

}  // namespace client::ui
