#pragma once

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

// On a label: shows the version of the client.
class VersionNumberText final : public Component {
 public:
  RECORD(VersionNumberText);

 private:
  void onStart() override;
};

}  // namespace client::menus
