#pragma once

#include "client/core/data/subscriber.h"
#include "client/core/scene/screen_rect.h"
#include "framework/ui/ui.h"

namespace framework::ui {

// A component that a magnifier can show enlarged.
class IZarqSource {
 public:
  virtual ~IZarqSource() = default;
  virtual ScreenRect GetCurrentScreenRect() const = 0;
  // Returns the data to show enlarged, or nullptr while there is none.
  virtual DataCompositionPtr SourceData() const = 0;
};

// Marks an object that can be shown enlarged, so that a ZarqMarkupWatcher finds it.
class ZarqSourceMarkup : public Component, public IZarqSource {};

// Lets a magnifier show the data of the SubscriptionProvider on the same object. The object also needs a
// ComponentBounds.
class ZarqProviderSourceMarkup final : public ZarqSourceMarkup {
 public:
  ScreenRect GetCurrentScreenRect() const override;
  DataCompositionPtr SourceData() const override;

  RECORD(ZarqProviderSourceMarkup);
};

}  // namespace framework::ui
