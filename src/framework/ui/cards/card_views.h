#pragma once

#include "framework/ui/cards/render_root.h"
#include "platform/scene/template.h"

namespace framework::ui {

// Says where new cards come from: some object or, without one, out of nowhere.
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

// Keeps a view below its object for each card, all of one template: a render root, and a subscription provider that
// hands the card down.
class CardViews final : public Component, public IRenderProvider {
 public:
  TemplatePtr source;

  // All cards are as large.
  Bounds GetBoundsForData(const DataComposition& card, const VisibilityConfiguration& configuration) override;
  void ApplyDataToRenderers(const CardConfigurations& cards) override;

  RECORD(CardViews);

 private:
  RenderRoot* makeView(const DataCompositionPtr& card, const VisibilityConfiguration& configuration);

  OrderedMap<DataCompositionPtr, Ref<RenderRoot>> views;
  std::optional<Bounds> bounds;
};

}  // namespace framework::ui
