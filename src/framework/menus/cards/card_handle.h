#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "client/ui/input/press.h"
#include "framework/menus/cards/card_factory.h"
#include "platform/ui/event_handlers.h"

namespace framework::menus {

class CardsDialog;

// Belongs on the view of a card, with a button and a collider. Moves copies of the card between the collection and the
// open deck. A click moves one copy, and a double click moves all that are left.
//
// The user can also drag one copy into the deck, or all copies out of it. In the collection, only the mouse drags
// cards, because a finger scrolls the list.
class CardHandle final : public Subscriber<ArchetypeComponent>, public DragBeginHandler, public DragHandler {
 public:
  // Whether the view is in the deck, and not in the collection.
  bool inDeck = false;

  void DragBegan(PointerData& pointer) override;
  void Dragged(PointerData& pointer) override;

  RECORD(CardHandle);

 private:
  void start() override;
  void selectNearest() const;
  void move(int copies);
  bool isDraggedBy(const Press& press) const { return inDeck || !press.FingerID; }

  CardsDialog* dialog = nullptr;
  std::vector<Subscription> listening;
};

}  // namespace framework::menus
