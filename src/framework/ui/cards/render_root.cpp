/*
 * Updates a card's view by running its modules in ascending order. They are collected once, on
 * waking, so modules added later don't run and destroyed ones are skipped.
 */
#include "framework/ui/cards/render_root.h"

#include <algorithm>

#include "platform/scene/scene_json.h"

namespace framework::ui {

void RenderRoot::onAwake() {
  std::vector<RenderRootModule*> found = Object().FindAllBelow<RenderRootModule>(Inactive::Include);
  // The sort is stable, so modules with equal values run in the order in which they were found.
  std::ranges::stable_sort(found, {}, &RenderRootModule::ExecutionOrder);
  modules.assign(found.begin(), found.end());
  started = true;
}

void RenderRoot::SetInitialConfig(const VisibilityConfiguration& config) {
  initialConfig = config;
  // Once awake, the view's position is left to the modules, and the configuration is only
  // remembered for them.
  if (!started) config.Transform.ApplyToTransform(Object());
}

void RenderRoot::UpdateCard(const DataComposition& card, const VisibilityConfiguration& config) {
  if (staticPath) GlobalTransform::Of(staticPath->Object()).ApplyToTransform(Object());
  for (const Ref<RenderRootModule>& module : modules)
    if (module) module->UpdateCard(*this, card, config);
}

DESCRIBE_RECORD(RenderRoot, void, MEMBER(staticPath, "staticPath"))

}  // namespace framework::ui
