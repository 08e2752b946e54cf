#pragma once

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

// Beside a label: tells which version of the client this is.
class VersionNumberText final : public Component {
 public:
  RECORD(VersionNumberText);

 private:
  void onStart() override;
};

}  // namespace client::menus
