#pragma once

#include "client/ui/ui.h"
#include "platform/ui/layout.h"

namespace client::ui {

// Keeps its object, which fills its parent, clear of what a screen's notches and rounded corners cover.
class SafeAreaTransform final : public LayoutController {
 public:
  // How much of the left, lower, right and upper inset is kept clear: 1 is all of it, 0 none.
  Rect percentages{1, 1, 1, 1};

  // What is left of a screen of this size.
  Rect AreaWithin(const Rect& safeArea, vec2 screen) const;

  RECORD(SafeAreaTransform);

 private:
  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;
};

}  // namespace client::ui
