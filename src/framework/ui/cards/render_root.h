#pragma once

#include <optional>
#include <vector>

#include "framework/ui/cards/renderer_manager.h"

namespace framework::ui {

class RenderRoot;

// On a render root's object or below it: does one thing to a card's view, such as placing it.
class RenderRootModule : public Component {
 public:
  struct CoreExecutionLayers {
    static constexpr int RawTransform = 0, Stretch = 64, Blend = 128, ConfigureRenderer = 192;
  };

  // The lower runs first.
  virtual int ExecutionOrder() const = 0;
  virtual void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) = 0;
};

// At the top of a card's view.
class RenderRoot final : public Component {
 public:
  // The root goes where this is before the modules run.
  Ref<MirrelStaticPath> staticPath;

  // What the card's view began with. Given before the root awakes, it also places that.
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
