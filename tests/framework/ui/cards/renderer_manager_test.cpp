/*
 * Checks how the manager gathers the places of cards from requesters on several layers. It asks
 * them from the lowest layer up to a given one, and a later answer replaces an earlier one. All
 * areas here place the same card at a coordinate equal to their layer, so its position tells who
 * spoke last.
 */
#include "framework/ui/cards/renderer_manager.h"

#include <functional>

#include "client/ui/client_ui_test.h"
#include "framework/ui/cards/card_views.h"

namespace framework::ui {
namespace {

// Lays down its card at a place that depends on its layer.
class Area final : public RenderRequester {
 public:
  Area(int layer, DataCompositionPtr card, std::vector<int>& asked) : layer(layer), card(card), asked(asked) {}
  int Layer() const override { return layer; }

  std::function<void()> onAsked = [] {};

 private:
  void updateCards(CardConfigurations& cards) override {
    asked.push_back(layer);
    onAsked();
    setVisibility(cards, card, {.position = vec3(layer)}, true);
  }

  const int layer;
  const DataCompositionPtr card;
  std::vector<int>& asked;
};

class Nowhere final : public Component, public IRenderProvider {
  Bounds GetBoundsForData(const DataComposition&, const VisibilityConfiguration&) override { return {}; }
  void ApplyDataToRenderers(const CardConfigurations&) override {}
};

struct RendererManagerTest : client::ui::ClientUiTest {
  RendererManagerTest() {
    SceneObject& table = Create("Table");
    table.SetTag(Finder::Tag);
    table.Add<CardSource>();
    table.Add<Nowhere>();
    manager = &table.Add<RendererManager>();
    // The layers are out of order and 1 comes twice, so the order of asking can't be that of
    // creation.
    for (const int layer : {5, 1, 3, 1}) areas.push_back(&Create("Area").Add<Area>(layer, card, asked));
    RunFrame();
    asked.clear();
  }
  float PlaceOfCard(int maxLayer) { return manager->GetCards(maxLayer).at(card).Transform.position.x; }

  const DataCompositionPtr card = std::make_shared<DataComposition>();
  std::vector<int> asked;
  std::vector<Area*> areas;
  RendererManager* manager = nullptr;
};

TEST_F(RendererManagerTest, LayersSpeakInTurnAndTheLastWordCounts) {
  EXPECT_EQ(PlaceOfCard(3), 3);
  EXPECT_EQ(PlaceOfCard(9), 5);
  // The limit is inclusive: 3 asks layers 1, 1 and 3, and 9 asks all four.
  EXPECT_EQ(asked, (std::vector{1, 1, 3, 1, 1, 3, 5}));
  areas[0]->SetEnabled(false);
  areas[2]->Object().DestroyNow();
  EXPECT_EQ(PlaceOfCard(9), 1);
}

TEST_F(RendererManagerTest, ARequesterThatFailsSpoilsOnlyItsOwnFrame) {
  // Asking for the cards while they are being gathered throws. The manager must be usable again
  // afterwards, even though the exception cut its round short.
  areas[0]->onAsked = [this] { manager->GetCards(); };
  EXPECT_THROW(manager->GetCards(), std::logic_error);
  areas[0]->onAsked = [] {};
  EXPECT_EQ(PlaceOfCard(9), 5);
}

}  // namespace
}  // namespace framework::ui
