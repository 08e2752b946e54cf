/*
 * Shows a flat icon on the canvas for each visible StrategicViewElement and moves it along with
 * the camera. The canvas asks to be updated when the camera's object changes, then sorts the
 * elements and gives each its index. The element creates its icon when it is first visible, and
 * from then on hides and shows the same one.
 */
#include "client/match/camera/strategic_view.h"

#include <algorithm>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/match/camera/camera_control.h"
#include "client/ui/views/entity_view.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::match {

void StrategicViewElement::PositionFor(const CameraControlProvider& control, SceneObject& overlay, std::size_t index) {
  // An element stays listed for as long as it exists, so disabled ones get here as well.
  const bool visible = ActiveAndEnabled() && (control.InStrategicView ? showInStrategicView : showOutsideStrategicView);
  if (instance) instance->SetActive(visible);
  if (!visible) return;

  if (!instance) instance = &OrThrow(iconTemplate.get()).Instantiate(&overlay);
  auto& icon = OrThrow(instance->Find<EntityView>());
  const auto* shown = Object().FindAbove<EntityView>();
  // This runs on each camera update, so the icon is only set up again if the entity has changed.
  if (shown && icon.Data() != shown->Data()) icon.Init(shown->Data(), nullptr);
  // The index also counts elements that have no icon yet, so it can be too large. With three
  // children, index 4 becomes 2.
  instance->SetSiblingIndex(std::min(index, overlay.Children().size() - 1));

  const vec3 seen = control.TargetCamera().WorldToScreen(TransformOf(*this).Position());
  TransformOf(*instance).SetLocalPosition(vec3(ScreenToLocal(overlay, seen).value_or(vec2(0)), 0));
  // The scale grows linearly from 1: with a maxScale of 3 and a zoom of 0.5, it is 2.
  TransformOf(*instance).SetLocalScale(vec3(glm::mix(1.0f, maxScale, control.ZoomPercent())));
}

// The icon is a child of the overlay, not of this object, so it has to be hidden here and
// destroyed in onDestroy().
void StrategicViewElement::onDisable() {
  if (instance) instance->SetActive(false);
}

void StrategicViewElement::onDestroy() {
  if (instance) instance->Destroy();
}

void StrategicViewCanvas::onStart() {
  UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, CameraControlProvider::Get().TargetCamera().Object());
}

void StrategicViewCanvas::DirtyUpdate() {
  std::vector<StrategicViewElement*> elements = Listed<StrategicViewElement>::All();
  // The sort is stable, so that icons with an equal sortOrder keep their listed order instead of
  // changing places.
  std::ranges::stable_sort(elements, {}, &StrategicViewElement::sortOrder);
  for (std::size_t index = 0; index < elements.size(); ++index)
    elements[index]->PositionFor(CameraControlProvider::Get(), Object(), index);
}

DESCRIBE_RECORD(StrategicViewElement, void, MEMBER(iconTemplate, "iconTemplate"),
                MEMBER(showOutsideStrategicView, "showOutsideStrategicView"),
                MEMBER(showInStrategicView, "showInStrategicView"), MEMBER(sortOrder, "sortOrder"),
                MEMBER(maxScale, "maxScale"))
DESCRIBE_RECORD(StrategicViewCanvas, void)

}  // namespace client::match
