/*
 * Implements two kinds of enlarged view: one instantiates a template and hands it the data, the
 * other passes calls on to the views below it. Both count as active while they hold data, which
 * Activate() sets and Deactivate() clears. The area queries predict the pixels for a root position
 * without moving anything, so that a caller can adjust the position before setting it.
 */
#include "framework/ui/magnifier/contents.h"

#include <stdexcept>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/ui/layout/rect_followers.h"
#include "framework/ui/pointing/child_collider_disabler.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {
namespace {

// Adds bounds that follow the rectangle if the object has none, so that a later call finds them.
const ComponentBounds& boundsOf(SceneObject& shown) {
  const auto* bounds = shown.Find<ComponentBounds>();
  return bounds ? *bounds : shown.Add<RectTransformBounds>();
}

}  // namespace

void ZarqContentSimple::Activate(const DataCompositionPtr& data) {
  Object().SetActive(true);
  if (targetInstance && targetData == data) return;
  Deactivate();
  targetData = data;
  // Deactivate() has removed the old copy, but has also switched this object off again.
  Object().SetActive(true);
  SceneObject& copy = OrThrow(targetTemplate.get()).Instantiate(&Object());
  targetInstance = &copy;
  GetComponentForced<CanvasGroup>(copy).blocksRaycasts = false;
  GetComponentForced<ChildColliderDisabler>(copy).enableColliders = false;
  // Multiplies the template's own scale instead of replacing it: a scale of 2 and a targetScale of
  // 1.5 give 3.
  TransformOf(copy).SetLocalScale(TransformOf(copy).LocalScale() * targetScale);
  GetComponentForced<SubscriptionProvider>(copy).SetData(data);
}

void ZarqContentSimple::Deactivate() {
  targetData = nullptr;
  if (targetInstance) targetInstance->Destroy();
  Object().SetActive(false);
}

ScreenRect ZarqContentSimple::GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const {
  if (!targetInstance) throw std::logic_error("No meaningful answer is possible!");
  GlobalTransform place = GlobalTransform::Of(*targetInstance);
  // Shifts the copy by as much as the root would move, which keeps its distance from the root.
  // With the root at x = 10 and the copy at 12, a requested 30 gives 32.
  place.position += PointAt(Object(), screenPosition) - TransformOf(*this).Position();
  return AreaOf(Object(), boundsOf(*targetInstance).Bounds(), place);
}

void ZarqContentSimple::SetRootScreenPosition(vec2 screenPosition) {
  TransformOf(*this).SetPosition(PointAt(Object(), screenPosition));
}

// Includes inactive objects, because a part is inactive until it is activated. Leaves out this
// component, because passing a call on to itself would recurse without end.
std::vector<IZarqContent*> ZarqContentAggregated::parts() const {
  std::vector<IZarqContent*> parts = Object().FindAllBelow<IZarqContent>(Inactive::Include);
  std::erase(parts, this);
  return parts;
}

void ZarqContentAggregated::Activate(const DataCompositionPtr& data) {
  targetData = data;
  Object().SetActive(true);
  for (IZarqContent* part : parts()) part->Activate(data);
}

void ZarqContentAggregated::Deactivate() {
  targetData = nullptr;
  for (IZarqContent* part : parts()) part->Deactivate();
  Object().SetActive(false);
}

ScreenRect ZarqContentAggregated::GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const {
  std::optional<ScreenRect> area;
  for (const IZarqContent* part : parts()) {
    if (!part->Active()) continue;
    const ScreenRect own = part->GetScreenAreaOccupiedAtRootPosition(screenPosition);
    // The first active part sets the area and later ones extend it, so that no empty rectangle
    // distorts the result.
    area ? area->Encapsulate(own) : void(area = own);
  }
  if (!area) throw std::logic_error("No meaningful answer is possible!");
  return *area;
}

void ZarqContentAggregated::SetRootScreenPosition(vec2 screenPosition) {
  TransformOf(*this).SetPosition(PointAt(Object(), screenPosition));
  // The parts are below this object and move along with it, so their own positions are set
  // afterwards.
  for (IZarqContent* part : parts()) part->SetRootScreenPosition(screenPosition);
}

DESCRIBE_RECORD(ZarqContentSimple, void, MEMBER(contentCamera, "contentCamera"), MEMBER(cameraDepth, "cameraDepth"),
                MEMBER(targetTemplate, "targetTemplate"), MEMBER(targetScale, "targetScale"))
DESCRIBE_RECORD(ZarqContentAggregated, void, MEMBER(contentCamera, "contentCamera"), MEMBER(cameraDepth, "cameraDepth"))

}  // namespace framework::ui
