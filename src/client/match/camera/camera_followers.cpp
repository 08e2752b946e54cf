/*
 * Lets objects follow the state of the board's camera. Both components subscribe to the camera's
 * object in onStart() and update once at that point, since the camera may not move for a while.
 * After that, DirtyUpdate() runs when a camera movement is reported, as CameraControlProvider does
 * in each move that it applies.
 */
#include "client/match/camera/camera_followers.h"

#include <algorithm>

#include "client/match/camera/camera_control.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::match {

void ScaledBillboard::onStart() {
  initialScale = TransformOf(*this).LocalScale();
  camera = &CameraControlProvider::Get().TargetCamera().Object();
  UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, camera);
  DirtyUpdate();
}

void ScaledBillboard::DirtyUpdate() {
  if (!camera) return;
  Transform& eye = TransformOf(*camera);
  // Below `fromHeight` this is 0 and above `toHeight` it is 1, so the object never shrinks below
  // its own size while `maxScale` is at least 1.
  const float risen = std::clamp((eye.Position().y - fromHeight) / (toHeight - fromHeight), 0.0f, 1.0f);
  const float factor = glm::mix(1.0f, maxScale, risen);
  TransformOf(*this).SetRotation(eye.Rotation());
  TransformOf(*this).SetLocalScale(initialScale * factor);
  if (!ground) return;
  // Set after the parent has turned, which would otherwise tilt the child along with it. The
  // inverse scale cancels the parent's factor: 2 times 0.5 is 1.
  TransformOf(*ground).SetRotation(Euler({90, 0, 0}));
  TransformOf(*ground).SetLocalScale(vec3(1 / factor));
}

void AbleComponentsWhenStrategicViewChanged::onStart() {
  UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, CameraControlProvider::Get().TargetCamera().Object());
  DirtyUpdate();
}

void AbleComponentsWhenStrategicViewChanged::DirtyUpdate() {
  // InStrategicView isn't observed itself. A change shows up here with the next reported movement
  // of the camera, such as the flight that goes with it.
  const bool active = CameraControlProvider::Get().InStrategicView;
  for (const Ref<Drawable>& each : enableComponents) each->SetEnabled(active);
  for (const Ref<Drawable>& each : disableComponents) each->SetEnabled(!active);
}

DESCRIBE_RECORD(AbleComponentsWhenStrategicViewChanged, void, MEMBER(enableComponents, "enableComponents"),
                MEMBER(disableComponents, "disableComponents"))
DESCRIBE_RECORD(ScaledBillboard, void, MEMBER(fromHeight, "fromHeight"), MEMBER(toHeight, "toHeight"),
                MEMBER(maxScale, "maxScale"), MEMBER(ground, "ground"))

}  // namespace client::match
