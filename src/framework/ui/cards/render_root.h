#pragma once

#include <optional>
#include <vector>

#include "framework/ui/cards/renderer_manager.h"

namespace framework::ui {

class RenderRoot;

// Does one thing to a card's view, such as placing it. Belongs on the object of a RenderRoot or below it.
class RenderRootModule : public Component {
 public:
  struct CoreExecutionLayers {
    static constexpr int RawTransform = 0, Stretch = 64, Blend = 128, ConfigureRenderer = 192;
  };

  // Modules with lower values run first.
  virtual int ExecutionOrder() const = 0;
  virtual void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) = 0;
};

// Runs the modules that update a card's view. Belongs on the top object of the view.
class RenderRoot final : public Component {
 public:
  // If this is set, UpdateCard() moves the view to this object before it runs the RenderRootModules.
  Ref<MirrelStaticPath> staticPath;

  // The place and visibility with which the card's view began. Before onAwake(), SetInitialConfig() also moves the view
  // there.
  const std::optional<VisibilityConfiguration>& InitialConfig() const { return initialConfig; }
  void SetInitialConfig(const VisibilityConfiguration& config);
  void UpdateCard(const DataComposition& card, const VisibilityConfiguration& config);

  RECORD(RenderRoot);

 private:
  void onAwake() override;

  std::optional<VisibilityConfiguration> initialConfig;
  std::vector<Ref<RenderRootModule>> modules;
  bool started = false;
};

}  // namespace framework::ui
