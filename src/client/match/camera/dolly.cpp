/*
 * Plays a camera shot by letting the board's camera copy the transform of an animated anchor once
 * per frame while the clip runs. DollyGrip picks the shot by its trigger name, and the shot's
 * coroutine holds the camera control in the meantime.
 */
#include "client/match/camera/dolly.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/placement.h"
#include "client/match/camera/camera_control.h"
#include "client/ui/animation/blocking_animation.h"
#include "client/ui/views/update_manager.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

TriggeredBlockingAnimation& clipOf(const NamedDollyAnimation& shot) {
  return OrThrow(shot.Object().Find<TriggeredBlockingAnimation>());
}

}  // namespace

const std::string& NamedDollyAnimation::ShotName() const { return clipOf(*this).triggerName; }

Steps<Wait> NamedDollyAnimation::TriggerAndBlock() {
  const Ref<CameraControlProvider> control = &CameraControlProvider::Get();
  // Keeps the player from moving the camera during the shot. Otherwise, the camera would be in another place after the
  // shot than before it.
  control->Held = true;
  // The provider may be gone by the time this runs, hence the check. Placing the camera at the
  // control's own pose undoes the transforms that were copied from the anchor.
  const Subscription back(this, [control](void*) {
    if (!control) return;
    control->Held = false;
    control->Place(control->Pose());
  });
  const Ref<SceneObject> anchor = cameraAnchor, camera = &control->TargetCamera().Object();
  const RoutineHandle clip = Start(clipOf(*this).TriggerAndBlock());
  // Either object may be destroyed while the coroutine waits for the next frame, so both are
  // checked again before each copy.
  for (; !clip.Ended() && anchor && camera; co_yield NextFrame{}) {
    GlobalTransform::Of(*anchor).ApplyToTransform(*camera);
    UpdateManager::Get().Add(*camera);
  }
}

Steps<Wait> DollyGrip::PlayDollyAnimation(std::string name) {
  const auto& shots = Listed<NamedDollyAnimation>::All();
  const auto shot = std::ranges::find(shots, name, &NamedDollyAnimation::ShotName);
  // If several shots share a trigger name, the first one listed is played.
  return shot == shots.end() ? Steps<Wait>() : (*shot)->TriggerAndBlock();
}

DESCRIBE_RECORD(NamedDollyAnimation, void, MEMBER(cameraAnchor, "cameraAnchor"))
DESCRIBE_RECORD(DollyGrip, void)

}  // namespace client::match
