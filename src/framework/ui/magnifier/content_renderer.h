#pragma once

#include "framework/ui/cards/render_root.h"
#include "framework/ui/magnifier/contents.h"

namespace framework::ui {

// Has the scene's RendererManager show the data as one more card.
class ZarqContentRenderer final : public RenderRequester, public IZarqContent, public ZarqSpace {
 public:
  int layer = 100;
  float targetScale = 1;

  int Layer() const override { return layer; }
  const DataCompositionPtr& TargetData() const override { return targetData; }
  void Activate(const DataCompositionPtr& data) override;
  void Deactivate() override;
  ScreenRect GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const override;
  void SetRootScreenPosition(vec2 screenPosition) override;

  RECORD(ZarqContentRenderer);

 private:
  void updateCards(CardConfigurations& cards) override;
  GlobalTransform place() const;

  DataCompositionPtr targetData;
  // A card of its own, since the other one may lie on the table.
  DataCompositionPtr shownData;
};

// On the view of a card: a copy that a magnifier shows is passed through by pointers.
class TakePointersModule final : public RenderRootModule {
 public:
  int ExecutionOrder() const override { return CoreExecutionLayers::ConfigureRenderer; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(TakePointersModule);
};

}  // namespace framework::ui
