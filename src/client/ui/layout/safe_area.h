#pragma once

#include "client/ui/ui.h"
#include "platform/ui/layout.h"

namespace client::ui {

// Shrinks its object, which would otherwise fill its parent, so that the screen's notches and rounded corners don't
// cover the object.
class SafeAreaTransform final : public LayoutController {
 public:
  // How much of the left, lower, right and upper inset is kept clear: 1 is all of it, 0 none.
  Rect percentages{1, 1, 1, 1};

  // Returns the rectangle that the object fills on a screen of this size.
  Rect AreaWithin(const Rect& safeArea, vec2 screen) const;

  RECORD(SafeAreaTransform);

 private:
  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;
};

}  // namespace client::ui
