#pragma once

#include <optional>
#include <vector>

#include "client/match/input/dragged_unit.h"
#include "client/match/input/playmat_input.h"
#include "client/ui/views/observer.h"
#include "platform/ui/graphic.h"

namespace client::match {

// On a card's view or its face: a card that can be chosen is played by dragging it out of the hand. One that needs a
// target is chosen as the drag begins, is dropped on its target, and goes back when it is dropped anywhere else.
class DraggableCard final : public Observer, public IDraggableObject {
 public:
  // Let go in this lowest part of the screen, it is not played.
  float gutterScreenFraction = 0.3f;
  // Whether a click of the mouse chooses it in the hand as well. A finger's tap there never does: it is for reading.
  bool selectOnClick = false;
  // Whether one that can be chosen hops when such a tap was all, and the prompt line says how it is played.
  bool hopOnClick = false;

  // None while no card is dragged.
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

// Pointers hit these only while a card is dragged: the wider places that it may be dropped on.
class AbleImageRaycastDuringCardDrag final : public Component {
 public:
  std::vector<Ref<Graphic>> imagesRaycastsToEnableDuringCardDrag;

  RECORD(AbleImageRaycastDuringCardDrag);

 private:
  void onUpdate() override;
};

}  // namespace client::match
