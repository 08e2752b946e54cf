/*
 * Keeps one copy of a template for each card on the table. Each new set of cards first removes the
 * views of cards that have gone, then creates missing views, and then passes every card's
 * configuration to its render root. A card is recognized by its pointer, so its view survives
 * while that same pointer stays in the set.
 */
#include "framework/ui/cards/card_views.h"

#include <stdexcept>

#include "client/core/data/subscriber.h"
#include "client/core/scene/or_throw.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {

Bounds CardViews::GetBoundsForData(const DataComposition&, const VisibilityConfiguration&) {
  // Measures a temporary copy on the first call and keeps the result. The second vector is half
  // the size: an area of 200 by 300 gives (100, 150, 0).
  if (!bounds) {
    SceneObject& sample = source->Instantiate(&Object());
    const Rect area = RectOf(sample).Area();
    bounds = {vec3(area.Center(), 0), vec3(area.Size() / 2.0f, 0)};
    sample.DestroyNow();
  }
  return *bounds;
}

RenderRoot* CardViews::makeView(const DataCompositionPtr& card, const VisibilityConfiguration& configuration) {
  RenderRoot* root = nullptr;
  source->Instantiate(&Object(), [&](SceneObject& view) {
    root = view.Find<RenderRoot>();
    auto* const provider = view.Find<SubscriptionProvider>();
    if (!root || !provider) throw std::logic_error("The view of a card lacks its RenderRoot or SubscriptionProvider");
    // A hidden origin means that there is no special starting place, so the view begins at the
    // card's own.
    const VisibilityConfiguration origin = OrThrow(Object().Find<IConfigurationFactory>()).GetConfiguration();
    root->SetInitialConfig(origin.Show ? origin : configuration);
    provider->SetData(card);
  });
  return root;
}

void CardViews::ApplyDataToRenderers(const CardConfigurations& cards) {
  for (const auto& [card, root] : views)
    if (root && !cards.contains(card)) root->Object().Destroy();
  // Also drops entries whose view was destroyed elsewhere. If such a card is still on the table,
  // the loop below makes it a new view.
  erase_if(views, [](const auto& entry) { return !entry.second; });
  for (const auto& [card, configuration] : cards) {
    Ref<RenderRoot>& root = views[card];
    if (!root) root = makeView(card, configuration);
    root->UpdateCard(*card, configuration);
  }
}

DESCRIBE_RECORD(CardSource, void)
DESCRIBE_RECORD(CardViews, void, MEMBER(source, "source"))

}  // namespace framework::ui
