#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/pile_views.h"

namespace client::match {

// A hand of cards on an arc, whose top is the container's origin. Each card lies on the one to its left. A card that
// comes back because a step is undone gets its old place, although the rules put it last.
class FanView final : public GlidingPile {
 public:
  // `unitSpacing` is the distance from card to card along the arc. If all cards together would take up more than
  // `maxArea`, they move closer.
  float unitSpacing = 1;
  float maxArea = 15;
  // The greatest distance from the middle of the first card to the middle of the last one. If the cards would need
  // more, they move closer. 0 means no limit.
  float maxSpan = 0;
  float positionRadius = 10;
  float zSpacing = 0.05f;
  // Each card is turned by `rotationSpacing / rotationRadius` radians more than the card to its left, however close
  // they are.
  float rotationSpacing = 1;
  float rotationRadius = 10;

  LocalTransform PlaceOf(int slot, int count) const override;
  void AddView(UnitView& view, int slot) override;
  Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr context) override;

  RECORD(FanView);

 private:
  // Returns the slot in which a card regains its old place among the others. `coming` are the cards that arrive
  // together with it. For a card that has never lain here, returns `given`.
  int slotFor(const UnitView& view, int given, const std::vector<Ref<UnitView>>& coming = {}) const;

  // All cards that have ever lain here, from left to right.
  std::vector<EntityID> known;
};

}  // namespace client::match
