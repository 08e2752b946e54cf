/*
 * Fires an effect from one entity's view to another's, and holds the helpers that its templates
 * use in flight. TargetedEffect only fills a move context and leaves the flying to RunVFXFendril.
 * While the unit flies, FaceForwardRootModule turns it along its movement, and
 * SetAttachedUnitAnimParam passes events of the path's clip on to the unit's Animator.
 */
#include "client/match/effects/targeted_effect.h"

#include <cmath>
#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/match/effects/run_effect.h"
#include "client/match/moves/effect_units.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/log.h"

namespace client::match {
namespace {

constexpr char projectile[] = "Projectile";

}  // namespace

Steps<Wait> TargetedEffect::execute() {
  EntityView* const from = ViewManager::Get().Find(source);
  EntityView* const to = ViewManager::Get().Find(target);
  if (!from || !to) {
    // Says "to" if the target is missing, and "from" if the source or both are missing.
    LogError("Trying to fire a projectile {} nowhere.", from ? "to" : "from");
    co_return;
  }
  const auto context = std::make_shared<KavonMoveContext>();
  context->WithFlavor(projectile);
  if (!flavor.empty()) context->WithFlavor(flavor);
  if (PlatformUtil::CurrentPlatform() == LayoutPlatform::Phone) context->WithFlavor("Phone");
  context->FXSource = &FXPlaceIn(*from, projectile);
  context->FXAnchorView = to;
  context->FXAnchorTransform = &FXPlaceIn(*to, projectile);

  // The context has no views, so RunVFXFendril creates the units itself. It runs as a separate
  // command, which is why it can outlast this one.
  const auto effect = std::make_shared<RunVFXFendril>(context);
  Execute(effect);
  while (effect->Blocking()) co_yield NextFrame{};
}

void FaceForwardRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration&) {
  const vec3 position = TransformOf(root).Position();
  // The first call has no last position and gets a movement of zero, so the rotation is left
  // alone. The same happens while the unit stands still, which keeps its last direction.
  const vec3 way = position - std::exchange(lastPosition, position).value_or(position);
  if (NearlyEqual(way, vec3(0))) return;
  // A movement of (0, 2) gives 90 degrees, or 270 if `backward` is set.
  const float angle = glm::degrees(std::atan2(way.y, way.x));
  TransformOf(root).SetRotation(Euler({0, 0, backward ? angle + 180 : angle}));
}

Steps<Wait> SetAttachedUnitAnimParam::set(std::string param, float value) const {
  const Ref<const PathAnimator> path = Object().Find<PathAnimator>();
  // Gives up once the path or its unit is gone. `continue` still runs the co_yield, so an Animator
  // that isn't ready is tried again in the next frame.
  for (; path && path->Unit(); co_yield NextFrame{}) {
    auto* animator = path->Unit()->Object().FindBelow<Animator>();
    if (!animator || !animator->ActiveAndEnabled()) continue;
    animator->SetFloat(param, value);
    co_return;
  }
}

DESCRIBE_RECORD(FaceForwardRootModule, MirrelRootModule, MEMBER(backward, "backward"))
DESCRIBE_RECORD(SetAttachedUnitAnimParam, void, OPERATION(Event_SetTrue, "Event_SetTrue"),
                OPERATION(Event_SetFalse, "Event_SetFalse"), OPERATION(Event_SetTrue, "Event_SetTrigger"),
                OPERATION(Event_SetFalse, "Event_ResetTrigger"))

}  // namespace client::match
