#pragma once

#include "client/ui/input/press.h"
#include "framework/menus/menus.h"
#include "framework/ui/cards/renderer_manager.h"

namespace framework::menus {

class CardsDialog;

// Lays the cards of the open deck down in rows, on its own rectangle.
class DeckTable final : public RenderRequester {
 public:
  // The distance from one card to the next. Rows move closer together if there are too many.
  vec2 step{112, 146};
  float margin = 8;
  float cardScale = 0.56f;

  int Layer() const override { return 0; }
  bool Covers(vec2 screenPoint) const;

  RECORD(DeckTable);

 private:
  void updateCards(CardConfigurations& cards) override;
};

// Makes the card that is being dragged follow the pointer. This overrides the place that a RenderRequester with a lower
// Layer() has given to the card.
class DraggedCard final : public RenderRequester {
 public:
  float cardScale = 0.7f;

  int Layer() const override { return 10; }
  // Makes `card` follow the press until the press has ended.
  void Follow(DataCompositionPtr card, PressPtr press);

  RECORD(DraggedCard);

 private:
  void updateCards(CardConfigurations& cards) override;

  DataCompositionPtr card;
  PressPtr press;
};

}  // namespace framework::menus
