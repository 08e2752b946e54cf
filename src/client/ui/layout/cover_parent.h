#pragma once

#include "client/ui/ui.h"
#include "platform/ui/layout.h"

namespace client::ui {

// Makes the Image on its object just large enough to cover the parent without distortion. The image may then be wider
// or higher than the parent. For example, if it is anchored at the bottom, it extends beyond the top.
class CoverParent final : public LayoutController {
 public:
  RECORD(CoverParent);

 private:
  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;
  vec2 coveringSize() const;
};

}  // namespace client::ui
