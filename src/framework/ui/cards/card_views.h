#pragma once

#include "framework/ui/cards/render_root.h"
#include "platform/scene/template.h"

namespace framework::ui {

// Decides where the views of new cards first appear: at the object given to ComeFrom() or, without one, directly at the
// card's place.
class CardSource final : public Component, public IConfigurationFactory {
 public:
  void ComeFrom(SceneObject* object) { origin = object; }
  void PrimeConfigurations() override { place = GlobalTransform::Of(origin ? *origin : Object()); }
  VisibilityConfiguration GetConfiguration() override { return {.Show = bool(origin), .Transform = place}; }

  RECORD(CardSource);

 private:
  Ref<SceneObject> origin;
  GlobalTransform place;
};

// Shows each card as a copy of `source`, which becomes a child of this component's object. `source` needs a RenderRoot,
// and a SubscriptionProvider that gets the card.
class CardViews final : public Component, public IRenderProvider {
 public:
  TemplatePtr source;

  // All cards have the same size.
  Bounds GetBoundsForData(const DataComposition& card, const VisibilityConfiguration& configuration) override;
  void ApplyDataToRenderers(const CardConfigurations& cards) override;

  RECORD(CardViews);

 private:
  RenderRoot* makeView(const DataCompositionPtr& card, const VisibilityConfiguration& configuration);

  OrderedMap<DataCompositionPtr, Ref<RenderRoot>> views;
  std::optional<Bounds> bounds;
};

}  // namespace framework::ui
