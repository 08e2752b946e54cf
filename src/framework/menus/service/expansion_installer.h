#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace platform {
class Image;
}

namespace framework::menus {

// Makes sure at the start that the optional expansion file is on the device, if "ObbURL" names a server that has it.
// Doesn't wait long for a server that doesn't answer, nor longer than the user wants. The next start continues the
// download.
class ExpansionInstaller final : public Component {
 public:
  // Shown while the file is downloaded, with a bar that fills up.
  Ref<SceneObject> progress;
  Ref<Image> progressBar;

  Steps<Wait> Install();
  void PlayWithout() { isLeftOut = true; }

  RECORD(ExpansionInstaller);

 private:
  bool isLeftOut = false;
};

}  // namespace framework::menus
