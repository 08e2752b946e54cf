/*
 * Answers where a source is on the screen and what it shows from other components on its object,
 * looked up at each call; without a SubscriptionProvider there is simply no data.
 */
#include "framework/ui/magnifier/source.h"

#include "client/core/scene/or_throw.h"
#include "client/ui/layout/canvas_space.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {

ScreenRect ZarqProviderSourceMarkup::GetCurrentScreenRect() const {
  return UGUIUtil::GetVisibleScreenRect(OrThrow(Object().Find<ComponentBounds>()));
}

DataCompositionPtr ZarqProviderSourceMarkup::SourceData() const {
  const auto* provider = Object().Find<SubscriptionProvider>();
  return provider ? provider->Data() : nullptr;
}

DESCRIBE_RECORD(ZarqProviderSourceMarkup, void)

}  // namespace framework::ui
