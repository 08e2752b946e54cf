#pragma once

#include "framework/ui/cards/render_root.h"

namespace framework::ui {

// Moves a card's view to the place in `config`.
class PlaceCardModule final : public RenderRootModule {
 public:
  int ExecutionOrder() const override { return CoreExecutionLayers::RawTransform; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(PlaceCardModule);
};

// Makes a card's view glide to each new place instead of jumping there.
class GlideCardModule final : public RenderRootModule {
 public:
  // The number of seconds in which the view covers 98 % of the way.
  float duration = 0.25f;

  int ExecutionOrder() const override { return CoreExecutionLayers::Blend; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(GlideCardModule);

 private:
  std::optional<GlobalTransform> shown;
};

}  // namespace framework::ui
