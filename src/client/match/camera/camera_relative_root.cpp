/*
 * Finds the scene object of a rig's clearing camera by the rig's name through KeyGrip, and hands
 * over to the base class when that gives nothing.
 */
#include "client/match/camera/camera_relative_root.h"

#include "client/match/camera/rigs.h"
#include "foundation/commands/finder.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::match {

SceneObject* KavonCameraRelativePositionRootModule::findCamera() {
  const auto* grip = Finder::TryFind<KeyGrip>();
  const NamedRigging* rig = grip ? grip->GetRig(riggingName) : nullptr;
  if (Camera* camera = rig ? rig->RigClearCamera() : nullptr) return &camera->Object();
  // Reached alike when there is no KeyGrip, no rig of that name, or no camera from the rig.
  LogError("Unable to find Rigging named {} with a ClearCamera", riggingName);
  return CameraRelativePositionRootModule::findCamera();
}

DESCRIBE_RECORD(KavonCameraRelativePositionRootModule, CameraRelativePositionRootModule,
                MEMBER(riggingName, "riggingName"))

}  // namespace client::match
