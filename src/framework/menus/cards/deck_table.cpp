/*
 * Places the cards of the open deck on a grid, and a dragged card at the pointer. Both classes
 * work out the places in updateCards(): DeckTable from the dialog's cards, and DraggedCard from
 * the press that Follow() was given. Each card is scaled along with the object that shows it.
 */
#include "framework/menus/cards/deck_table.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "framework/menus/cards/cards_dialog.h"
#include "framework/ui/magnifier/space.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

// Returns the place of a card at this point in the world. `scale` is relative to the table.
GlobalTransform placeOf(const SceneObject& table, vec3 point, float scale) {
  return {.position = point, .scale = TransformOf(table).LossyScale() * scale};
}

}  // namespace

bool DeckTable::Covers(vec2 screenPoint) const {
  const auto point = ScreenToLocal(Object(), screenPoint);
  return point && RectOf(*this).Area().Contains(*point);
}

void DeckTable::updateCards(CardConfigurations& cards) {
  const std::vector<ArchetypePtr> deck = OrThrow(Object().FindAbove<CardsDialog>()).CardsInDeck();
  const Rect whole = RectOf(*this).Area();
  const Rect area = Rect::Between(whole.Min() + vec2(margin), whole.Max() - vec2(margin));
  // An area 10 wide with a step of 3 has 3 columns. At least one is needed, because the code below
  // divides by this number.
  const int columns = std::max(1, static_cast<int>(area.width / step.x));
  // Rounds up: 7 cards in 3 columns need (7 + 2) / 3 = 3 rows.
  const int rows = (static_cast<int>(deck.size()) + columns - 1) / columns;
  // Moves rows closer together if they wouldn't fit. With a height of 10, a step of 4 and 3 rows,
  // the distance is min(4, 6 / 2) = 3, and the last row ends at the lower edge. A single row would
  // divide by zero.
  const float rowStep = rows > 1 ? std::min(step.y, (area.height - step.y) / static_cast<float>(rows - 1)) : 0;
  const vec2 first = vec2(area.x, area.Max().y) + vec2(step.x, -step.y) / 2.0f;
  for (int i = 0; i < static_cast<int>(deck.size()); ++i) {
    const vec2 place =
        first + vec2(step.x * static_cast<float>(i % columns), -rowStep * static_cast<float>(i / columns));
    setVisibility(cards, deck[i]->Composition(),
                  placeOf(Object(), TransformOf(*this).PointToWorld(vec3(place, 0)), cardScale), true);
  }
}

void DraggedCard::Follow(DataCompositionPtr dragged, PressPtr by) {
  card = std::move(dragged);
  press = std::move(by);
}

void DraggedCard::updateCards(CardConfigurations& cards) {
  // After the press has ended, nothing is shown until the next Follow().
  if (press && press->Ended) card = nullptr;
  if (!card) return;
  getConfig(cards, card) = {
      .Show = true,
      .Transform = placeOf(Object(), ZarqSpace().PointAt(Object(), press->Current.Position), cardScale),
      .TakesPointers = false};
}

DESCRIBE_RECORD(DeckTable, void, MEMBER(step, "step"), MEMBER(margin, "margin"), MEMBER(cardScale, "cardScale"))
DESCRIBE_RECORD(DraggedCard, void, MEMBER(cardScale, "cardScale"))

}  // namespace framework::menus
