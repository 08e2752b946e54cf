/*
 * Shows the enlarged copy by requesting it from the card renderer instead of building objects
 * itself. Activate() stores the data and a clone of it, and updateCards() then requests a view of
 * the clone at this object's scaled place for as long as there is data. The area query uses the
 * same place with another position, without moving the object. TakePointersModule carries the
 * TakesPointers flag of a request over to the canvas group of the view.
 */
#include "framework/ui/magnifier/content_renderer.h"

#include <stdexcept>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {

void ZarqContentRenderer::Activate(const DataCompositionPtr& data) {
  Object().SetActive(true);
  registerAtManager();
  // This must compare before targetData is overwritten. Repeated calls with the same data keep the
  // clone, which updateCards() uses as the key of its request.
  if (data != targetData) shownData = data->ShallowClone();
  targetData = data;
}

void ZarqContentRenderer::Deactivate() {
  targetData = shownData = nullptr;
  Object().SetActive(false);
}

GlobalTransform ZarqContentRenderer::place() const {
  GlobalTransform place = GlobalTransform::Of(Object());
  place.scale *= targetScale;
  return place;
}

void ZarqContentRenderer::updateCards(CardConfigurations& cards) {
  if (targetData) getConfig(cards, shownData) = {.Show = true, .Transform = place(), .TakesPointers = false};
}

ScreenRect ZarqContentRenderer::GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const {
  if (!targetData) throw std::logic_error("Our screen area cannot be queried while we're inactive!");
  GlobalTransform moved = place();
  moved.position = PointAt(Object(), screenPosition);
  return AreaOf(Object(), OrThrow(manager()->TemplateProvider()).GetBoundsForData(*targetData, {}), moved);
}

void ZarqContentRenderer::SetRootScreenPosition(vec2 screenPosition) {
  TransformOf(*this).SetPosition(PointAt(Object(), screenPosition));
}

void TakePointersModule::UpdateCard(RenderRoot& root, const DataComposition&, const VisibilityConfiguration& config) {
  GetComponentForced<CanvasGroup>(root.Object()).blocksRaycasts = config.TakesPointers;
}

DESCRIBE_RECORD(ZarqContentRenderer, void, MEMBER(contentCamera, "contentCamera"), MEMBER(cameraDepth, "cameraDepth"),
                MEMBER(layer, "layer"), MEMBER(targetScale, "targetScale"))
DESCRIBE_RECORD(TakePointersModule, void)

}  // namespace framework::ui
