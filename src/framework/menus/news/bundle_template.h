#pragma once

#include <string>

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "platform/scene/template.h"

namespace framework::menus {

// Puts a template of the broadcast assets into its place, once those have come. Where nothing is broadcast the place
// stays empty.
class BundleTemplateLoader final : public Component {
 public:
  std::string bundleTemplateName = "MoreGamesPanel";
  // Without one, its own object.
  Ref<SceneObject> templateContainer;

  RECORD(BundleTemplateLoader);

 private:
  void onStart() override { Start(load()); }
  Steps<Wait> load();
};

}  // namespace framework::menus
