/*
 * Two steps in placing a card's view, which depend on their order. The first writes the configured
 * place to the view's object. The gliding one runs later, takes what it finds there as its goal
 * and overwrites it with a point on the way, so the goal has to be written again before each run.
 */
#include "framework/ui/cards/card_modules.h"

#include <cmath>

#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace framework::ui {

void PlaceCardModule::UpdateCard(RenderRoot& root, const DataComposition&, const VisibilityConfiguration& config) {
  config.Transform.ApplyToTransform(root.Object());
}

void GlideCardModule::UpdateCard(RenderRoot& root, const DataComposition&, const VisibilityConfiguration&) {
  const GlobalTransform goal = GlobalTransform::Of(root.Object());
  if (!shown) shown = root.InitialConfig() ? root.InitialConfig()->Transform : goal;
  // The exponential makes the speed independent of the frame rate. With a duration of 0.25, a
  // frame of 0.025 seconds covers 1 - exp(-0.4), about 33 % of the remaining way.
  const auto part = static_cast<float>(1 - std::exp(-4 * Clock::Main().UnscaledDeltaTime() / duration));
  shown = GlobalTransform::Lerp(*shown, goal, part);
  // Skips the last bit of the way, which can't be seen and would take forever.
  if (glm::distance(shown->position, goal.position) < 0.01f && glm::distance(shown->scale, goal.scale) < 0.001f)
    shown = goal;
  shown->ApplyToTransform(root.Object());
}

DESCRIBE_RECORD(PlaceCardModule, void)
DESCRIBE_RECORD(GlideCardModule, void, MEMBER(duration, "duration"))

}  // namespace framework::ui
