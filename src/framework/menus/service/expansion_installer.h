#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace platform {
class Image;
}

namespace framework::menus {

// Sees to it at the start that the expansion file is there, where "ObbURL" names a store of them. The program also runs
// without that file, so it doesn't wait for a store that can't be reached, nor for longer than the user wants to. The
// next start goes on.
class ExpansionInstaller final : public Component {
 public:
  // Shows while the file is fetched, and how much of it there is.
  Ref<SceneObject> progress;
  Ref<Image> progressBar;

  Steps<Wait> Install();
  void PlayWithout() { isLeftOut = true; }

  RECORD(ExpansionInstaller);

 private:
  bool isLeftOut = false;
};

}  // namespace framework::menus
