/*
 * Copies the main camera's rotation to an object and scales the object by the camera's height
 * whenever the camera is reported as moved.
 */
#include "client/match/camera/billboard.h"

#include <algorithm>

#include "client/match/camera/rigs.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::match {

void ScaledBillboard::onStart() {
  // Must be read before the first DirtyUpdate(), which overwrites the local scale that later
  // updates multiply.
  initialScale = TransformOf(*this).LocalScale();
  camera = &OrThrow(KeyGrip::Get().MainCamera.Get()).Object();
  UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, camera);
  DirtyUpdate();
}

void ScaledBillboard::DirtyUpdate() {
  if (!camera) return;
  Transform& eye = TransformOf(*camera);
  const float risen = std::clamp((eye.Position().y - fromHeight) / (toHeight - fromHeight), 0.0f, 1.0f);
  // With the default heights and a `maxScale` of 3, a camera at height 12.5 has risen by 0.5,
  // which gives factor 2.
  const float factor = glm::mix(1.0f, maxScale, risen);
  TransformOf(*this).SetRotation(eye.Rotation());
  TransformOf(*this).SetLocalScale(initialScale * factor);
  if (!ground) return;
  TransformOf(*ground).SetRotation(Euler({90, 0, 0}));
  TransformOf(*ground).SetLocalScale(vec3(1 / factor));
}

DESCRIBE_RECORD(ScaledBillboard, void, MEMBER(fromHeight, "fromHeight"), MEMBER(toHeight, "toHeight"),
                MEMBER(maxScale, "maxScale"), MEMBER(ground, "ground"))

}  // namespace client::match
