#pragma once

#include <string>

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "platform/scene/template.h"

namespace framework::menus {

// Instantiates a template from the assets that the operator publishes: see BroadcastContentProvider. Waits for their
// download. Does nothing if there are none.
class BundleTemplateLoader final : public Component {
 public:
  std::string bundleTemplateName = "MoreGamesPanel";
  // The parent of the instance. If this isn't set, the parent is this component's object.
  Ref<SceneObject> templateContainer;

  RECORD(BundleTemplateLoader);

 private:
  void onStart() override { Start(load()); }
  Steps<Wait> load();
};

}  // namespace framework::menus
