/*
 * Adapts the motion of a clip to the actual move, in small modules that run one after another.
 * Those with lower order values move the root itself, and AttachUnitRootModule (192) finally
 * copies the root's place to the unit's. Until then, `config.Transform` still holds the
 * destination, which stretching (64) and blending (128) read.
 */
#include "client/ui/paths/root_modules.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::ui {

SceneObject* CameraRelativePositionRootModule::findCamera() {
  Camera* main = Camera::Main();
  return main ? &main->Object() : nullptr;
}

void CameraRelativePositionRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration&) {
  if (!camera) camera = findCamera();
  if (!camera || !relativePosition) return;
  const LocalTransform relative = LocalTransform::Of(*relativePosition);
  TransformOf(root).SetPosition(TransformOf(*camera).PointToWorld(relative.position));
  TransformOf(root).SetRotation(TransformOf(*camera).Rotation() * relative.rotation);
  // Position and rotation follow the camera, but this scale is relative to the root's own parent.
  TransformOf(root).SetLocalScale(relative.scale);
}

void StretchCurveRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) {
  const auto* path = Object().FindAbove<PathAnimator>();
  if (!root.staticPath || !path) return;
  // Taken only in the first call and then kept, so the clip must still be at its start at that
  // time.
  if (!animationStartPoint) animationStartPoint = TransformOf(*root.staticPath).Position();

  constexpr vec3 up{0, 1, 0};
  const vec3 start = root.InitialConfig.Transform.position;
  const vec3 authored = TransformOf(*path).PointToWorld(root.staticPath->animationEndPoint) - *animationStartPoint;
  const vec3 actual = config.Transform.position - start;
  const vec3 authoredGround{authored.x, 0, authored.z}, actualGround{actual.x, 0, actual.z};
  // Without motion on the ground, there is no direction to stretch along, and the divisions below
  // would be by 0. The root keeps its place.
  if (NearlyEqual(authoredGround, vec3(0))) return;
  const auto sideOf = [&](vec3 ground) {
    return NearlyEqual(ground, vec3(0)) ? ground : glm::normalize(glm::cross(ground, up));
  };
  // For example, if the move covers 20 on the ground and the clip 10, the ratio is 2, and a
  // stretch of 0.5 gives a factor of 1.5.
  const float ratio = glm::length(actualGround) / glm::length(authoredGround);
  const auto stretched = [&](float stretch) { return std::lerp(1.0f, ratio, std::clamp(stretch, 0.0f, 1.0f)); };

  // Splits the offset into progress along the ground, distance to the side, and height above the
  // straight line to the end point. With `authored` (0, 2, 10) and an offset of (0, 4, 5),
  // `travelled` is 0.5 and `above` is 4 - 0.5 * 2 = 3. At the clip's end point these are 1, 0 and
  // 0, so the root is exactly at the destination.
  const vec3 offset = TransformOf(root).Position() - *animationStartPoint;
  const float travelled = glm::dot(offset, authoredGround) / glm::dot(authoredGround, authoredGround);
  const float aside = glm::dot(offset, sideOf(authoredGround));
  const float above = offset.y - travelled * authored.y;
  TransformOf(root).SetPosition(start + actual * travelled + sideOf(actualGround) * aside * stretched(stretchWidth) +
                                up * above * stretched(stretchHeight));
}

void OffsetWithPathRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration&) {
  if (!root.staticPath) return;
  // This ignores the root's current position, so it replaces what earlier modules have set.
  TransformOf(root).SetPosition(
      root.InitialConfig.Transform.TransformPoint(TransformOf(*root.staticPath).LocalPosition()));
}

void TransformBlendRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) {
  const auto blend = [](auto mix, auto start, auto end, auto current, float startWeight, float endWeight) {
    const float sum = startWeight + endWeight;
    // With weights of 0.25 each, a start of 0, an end of 10 and a current value of 20, the inner
    // mix gives 5 and the outer one 12.5. If both weights are 0, the current value stays, and
    // nothing is divided by 0.
    return sum > 0 ? mix(mix(start, end, endWeight / sum), current, 1 - sum) : current;
  };
  const GlobalTransform& start = root.InitialConfig.Transform;
  const GlobalTransform& end = config.Transform;
  const GlobalTransform now = GlobalTransform::Of(root.Object());
  const GlobalTransform mixed{
      blend(Lerp, start.position, end.position, now.position, positionStartBlend, positionEndBlend),
      blend(Lerp, start.scale, end.scale, now.scale, scaleStartBlend, scaleEndBlend),
      blend(Slerp, start.rotation, end.rotation, now.rotation, rotationStartBlend, rotationEndBlend)};
  mixed.ApplyToTransform(root.Object());
}

void AttachUnitRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) {
  // Modules that run after this one no longer find the destination here.
  config.Transform = GlobalTransform::Of(root.Object());
}

DESCRIBE_RECORD(CameraRelativePositionRootModule, MirrelRootModule, MEMBER(relativePosition, "relativePosition"))
DESCRIBE_RECORD(StretchCurveRootModule, MirrelRootModule, MEMBER(stretchHeight, "stretchHeight"),
                MEMBER(stretchWidth, "stretchWidth"))
DESCRIBE_RECORD(OffsetWithPathRootModule, MirrelRootModule)
DESCRIBE_RECORD(TransformBlendRootModule, MirrelRootModule, MEMBER(positionStartBlend, "positionStartBlend"),
                MEMBER(positionEndBlend, "positionEndBlend"), MEMBER(rotationStartBlend, "rotationStartBlend"),
                MEMBER(rotationEndBlend, "rotationEndBlend"), MEMBER(scaleStartBlend, "scaleStartBlend"),
                MEMBER(scaleEndBlend, "scaleEndBlend"))
DESCRIBE_RECORD(AttachUnitRootModule, MirrelRootModule)
DESCRIBE_RECORD(ShowUnitRootModule, MirrelRootModule, MEMBER(visible, "visible"))

}  // namespace client::ui
