#pragma once

#include "framework/ui/cards/render_root.h"
#include "framework/ui/magnifier/contents.h"

namespace framework::ui {

// Shows an enlarged copy of a card. The scene's RendererManager draws it like the cards on the table.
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
  // A clone of `targetData`, so that the RendererManager can tell the enlarged copy from the original card.
  DataCompositionPtr shownData;
};

// Lets pointers pass through a card's view while the card is dragged, or if it is the copy that a magnifier shows.
class TakePointersModule final : public RenderRootModule {
 public:
  int ExecutionOrder() const override { return CoreExecutionLayers::ConfigureRenderer; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(TakePointersModule);
};

}  // namespace framework::ui
