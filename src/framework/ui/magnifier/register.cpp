/*
 * Registers the component types of the magnifier in three groups: sources with their content, the
 * kinds of offset, and the markup watcher with the controllers and input dispatcher.
 */
#include "framework/ui/magnifier/content_renderer.h"
#include "framework/ui/magnifier/controllers.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterMagnifier() {
  components::Register<ZarqProviderSourceMarkup, ZarqContentSimple, ZarqContentAggregated, ZarqContentRenderer,
                       TakePointersModule>();
  components::Register<ZarqOffsetSimple, ZarqOffsetPositionByScreenSegment, ZarqOffsetToAvoidSourceOverlap>();
  components::Register<ZarqMarkupWatcher, ZarqControllerSimple, ZarqControllerCamSpace, ZarqInputDispatcherCamSpace>();
}

}  // namespace framework::ui
