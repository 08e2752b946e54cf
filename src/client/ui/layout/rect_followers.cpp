#include "client/ui/layout/rect_followers.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void RectTransformBoxColliderSync::onAwake() {
  collider = &OrThrow(Object().Find<BoxCollider>());
  onLateUpdate();
}

void RectTransformBoxColliderSync::onLateUpdate() {
  if (!collider) return;
  const Rect& area = RectOf(*this).Area();
  collider->size = {area.Size(), collider->size.z};
  collider->center = {area.Center(), collider->center.z};
}

DESCRIBE_RECORD(RectTransformBoxColliderSync, void)

}  // namespace client::ui
