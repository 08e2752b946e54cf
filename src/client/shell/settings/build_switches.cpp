/*
 * Fits a scene to the edition and the platform at run time: one component reads the demo setting
 * when it starts, the other looks for the current platform in its list when it wakes.
 */
#include "client/shell/settings/build_switches.h"

#include <algorithm>

#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "runtime/scene_object.h"

namespace client::shell {

void DisableOnDemoBuild::onStart() {
  if (!Prefs().DemoBuild.Get()) return;
  if (ShouldDestroy)
    Object().Destroy();
  else
    Object().SetActive(false);
}

void RemoveOnPlatform::onAwake() {
  // With an empty list, the object stays on every platform.
  if (std::ranges::count(platforms, Device::Main().facts.platform)) Object().Destroy();
}

DESCRIBE_RECORD(DisableOnDemoBuild, void, MEMBER(ShouldDestroy, "shouldDestroy"))
DESCRIBE_RECORD(RemoveOnPlatform, void, MEMBER(platforms, "platforms"))

}  // namespace client::shell
