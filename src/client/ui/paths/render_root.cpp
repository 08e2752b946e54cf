/*
 * Lets an animation clip move a unit indirectly. On every animated frame, place() starts with the
 * unit's destination, lets the root run its modules on it, and shows the unit at the result. The
 * modules share the root's object and `InitialConfig`, which initWithContext() must fill before
 * Play().
 */
#include "client/ui/paths/render_root.h"

#include <algorithm>

#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void MirrelRenderRoot::onAwake() {
  std::vector<MirrelRootModule*> found = Object().FindAllBelow<MirrelRootModule>();
  // Modules with equal order keep the order in which they were found. The order is fixed here, so
  // later changes to `executionOrder` have no effect.
  std::ranges::stable_sort(found, {}, &MirrelRootModule::executionOrder);
  modules.assign(found.begin(), found.end());
}

void MirrelRenderRoot::UpdateConfig(VisibilityConfiguration& config) {
  // This replaces what the modules did to the root's place in the last frame.
  if (staticPath) GlobalTransform::Of(staticPath->Object()).ApplyToTransform(Object());
  for (const Ref<MirrelRootModule>& module : modules)
    if (module) module->UpdateConfig(*this, config);
}

void MirrelRenderAnimator::initWithContext() {
  root = Object().FindBelow<MirrelRenderRoot>();
  if (!root) return;
  root->InitialConfig = {.Transform = origin()};
  origin().ApplyToTransform(root->Object());
}

void MirrelRenderAnimator::Play() {
  frames = UpdateManager::Get().OnAnimated.Listen([this] { place(); });
  EnsureCall(Object(), "Event_Complete");
  if (Unit() && Unit()->AllowPositionReinitialization()) place();
}

// Moves the unit to where the clip ends. A unit that was never bound to an entity stays there, because it has no
// default place to return to after the move.
void MirrelRenderAnimator::Event_Complete() {
  place();
  if (Unit() && !Destroyed()) Unit()->DirtyUpdate();
  complete();
}

void MirrelRenderAnimator::place() {
  if (abandoned() || !root || !Unit()) return;
  // If no module changes the transform, the unit is shown at the destination from the first frame
  // on.
  VisibilityConfiguration config{root->InitialConfig.Show, destination()};
  root->UpdateConfig(config);
  show(config.Transform, parentToDestination ? stage() : root->Object(), config.Show);
}

DESCRIBE_RECORD(MirrelRootModule, void, MEMBER(executionOrder, "executionOrder"))
DESCRIBE_RECORD(MirrelStaticPath, void, MEMBER(animationEndPoint, "animationEndPoint"))
DESCRIBE_RECORD(MirrelRenderRoot, void, MEMBER(staticPath, "staticPath"))
DESCRIBE_RECORD(MirrelRenderAnimator, PathAnimator, MEMBER(parentToDestination, "parentToDestination"),
                OPERATION(Event_Unblock, "Event_Unblock"), OPERATION(Event_Complete, "Event_Complete"))

}  // namespace client::ui
