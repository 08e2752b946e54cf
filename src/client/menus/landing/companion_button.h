#pragma once

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/scene_object.h"

namespace client::menus {

// The button that opens the operator's companion page, "CompanionURL". The service at "SwitchboardURL" decides whether
// the button is visible. Until it answers, its last answer counts.
class KavonPendryButtonBehaviour final : public Component {
 public:
  Ref<SceneObject> button;

  void Event_GoToPDR();

  RECORD(KavonPendryButtonBehaviour);

 private:
  void onStart() override;
  Steps<Wait> checkPDRButtonEnabled();
  void show();
};

}  // namespace client::menus
