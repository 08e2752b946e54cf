#pragma once

#include "framework/ui/cards/render_root.h"

namespace framework::ui {

// The view goes where its card lies.
class PlaceCardModule final : public RenderRootModule {
 public:
  int ExecutionOrder() const override { return CoreExecutionLayers::RawTransform; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(PlaceCardModule);
};

// It glides there from where it was.
class GlideCardModule final : public RenderRootModule {
 public:
  // In seconds, for nearly all of the way.
  float duration = 0.25f;

  int ExecutionOrder() const override { return CoreExecutionLayers::Blend; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(GlideCardModule);

 private:
  std::optional<GlobalTransform> shown;
};

}  // namespace framework::ui
