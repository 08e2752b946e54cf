#pragma once

#include "client/core/data/subscriber.h"
#include "client/core/scene/screen_rect.h"
#include "framework/ui/ui.h"

namespace framework::ui {

// Something on the screen that can be seen enlarged: a component.
class IZarqSource {
 public:
  virtual ~IZarqSource() = default;
  virtual ScreenRect GetCurrentScreenRect() const = 0;
  // What there is to show of it; none while there is nothing.
  virtual DataCompositionPtr SourceData() const = 0;
};

// Marks an object as such a source, for a ZarqMarkupWatcher.
class ZarqSourceMarkup : public Component, public IZarqSource {};

// Its object has a SubscriptionProvider, whose data is shown, and a ComponentBounds.
class ZarqProviderSourceMarkup final : public ZarqSourceMarkup {
 public:
  ScreenRect GetCurrentScreenRect() const override;
  DataCompositionPtr SourceData() const override;

  RECORD(ZarqProviderSourceMarkup);
};

}  // namespace framework::ui
