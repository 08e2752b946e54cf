/*
 * Takes an object out of the scene at its start if the preferences say that this is a demo build.
 */
#include "framework/menus/service/demo_build.h"

#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "runtime/scene_object.h"

namespace framework::menus {

void DisableOnDemoBuild::onStart() {
  if (!Prefs().DemoBuild.Get()) return;
  shouldDestroy ? Object().Destroy() : Object().SetActive(false);
}

DESCRIBE_RECORD(DisableOnDemoBuild, void, MEMBER(shouldDestroy, "shouldDestroy"))

}  // namespace framework::menus
