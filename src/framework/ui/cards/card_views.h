#pragma once

#include "framework/ui/cards/render_root.h"
#include "platform/scene/template.h"

namespace framework::ui {

// Cards come from where this stands.
class CardSource final : public Component, public IConfigurationFactory {
 public:
  void PrimeConfigurations() override { place = GlobalTransform::Of(Object()); }
  VisibilityConfiguration GetConfiguration() override { return {.Show = false, .Transform = place}; }

  RECORD(CardSource);

 private:
  GlobalTransform place;
};

// Keeps a view for each card, all of one template: a render root, and a subscription provider that hands the card down.
class CardViews final : public Component, public IRenderProvider {
 public:
  TemplatePtr source;
  // What the views hang under. Without one, its own object.
  Ref<SceneObject> parent;

  // All cards are as large.
  Bounds GetBoundsForData(const DataComposition& card, const VisibilityConfiguration& configuration) override;
  void ApplyDataToRenderers(const CardConfigurations& cards) override;
  // The card's view, or none.
  RenderRoot* ViewOf(const DataCompositionPtr& card) const;

  RECORD(CardViews);

 private:
  RenderRoot* makeView(const DataCompositionPtr& card, const VisibilityConfiguration& configuration);

  OrderedMap<DataCompositionPtr, Ref<RenderRoot>> views;
  // An inactive one, which is measured.
  Ref<SceneObject> sample;
};

}  // namespace framework::ui
