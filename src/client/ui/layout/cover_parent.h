#pragma once

#include "client/ui/ui.h"
#include "platform/ui/layout.h"

namespace client::ui {

// Beside an Image: makes it just large enough to cover its parent without losing its shape. What is too much hangs over
// on the sides away from its anchor.
class CoverParent final : public LayoutController {
 public:
  RECORD(CoverParent);

 private:
  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;
  vec2 coveringSize() const;
};

}  // namespace client::ui
