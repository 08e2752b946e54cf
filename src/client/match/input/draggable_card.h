#pragma once

#include <optional>
#include <vector>

#include "client/match/input/dragged_unit.h"
#include "client/match/input/playmat_input.h"
#include "client/ui/views/observer.h"
#include "platform/ui/graphic.h"

namespace client::match {

// Lets the player drag a card out of the hand to play it. A card that needs a target is chosen as the drag begins,
// unless a click has already chosen it. It goes back to the hand unless it is dropped on its target. Belongs on the
// card's view or its face.
class DraggableCard final : public Observer, public IDraggableObject {
 public:
  // A card that needs no target isn't played if it is dropped in this lowest part of the screen.
  float gutterScreenFraction = 0.3f;
  // Whether a mouse click also chooses the card in the hand. The tap of a finger never does, because it is for reading.
  bool selectOnClick = false;
  // If true, a click that doesn't choose the card makes it hop, and the prompt line says how to play the card. This
  // only happens if the card could be chosen now.
  bool hopOnClick = false;

  // Returns nullptr while no card is dragged.
  static DraggableCard* CurrentlyDraggedCard() { return dragged.Get(); }

  bool AllowSelectOnClick(const PointerData& pointer) const override;
  void HandleIgnoredClick() override;
  bool StartDrag(const PointerData& pointer) override;
  void UpdateDrag(const PointerData& pointer) override;
  void StopDrag(const PointerData& pointer) override;

  RECORD(DraggableCard);

 private:
  void despawned() override { letGo(); }
  bool liesInHand() const;
  void letGo();

  static inline Ref<DraggableCard> dragged;

  std::optional<DraggedUnit> held;
  bool seeksTarget = false;
  RoutineHandle hopping;
};

// Lets pointers hit these images only while a card is dragged. The images enlarge the places that a card may be dropped
// on.
class AbleImageRaycastDuringCardDrag final : public Component {
 public:
  std::vector<Ref<Graphic>> imagesRaycastsToEnableDuringCardDrag;

  RECORD(AbleImageRaycastDuringCardDrag);

 private:
  void onUpdate() override;
};

}  // namespace client::match
