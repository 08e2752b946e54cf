#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "client/ui/input/press.h"
#include "framework/menus/cards/card_factory.h"
#include "platform/ui/event_handlers.h"

namespace framework::menus {

class CardsDialog;

// On the view of a card, beside a button and a collider: moves copies between the collection and the open deck. A click
// moves one, a double click all that are left. Dragged, it goes where it is dropped; but a finger scrolls the
// collection.
class CardHandle final : public Subscriber<ArchetypeComponent>, public DragBeginHandler, public DragHandler {
 public:
  // It lies in the deck, not in the collection.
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
