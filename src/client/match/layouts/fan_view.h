#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/pile_views.h"

namespace client::match {

// A hand of cards on an arc, whose top is the container's origin. Each lies on the one to its left. One that comes
// back, as a step is taken back, lies where it lay before: the rules put it last.
class FanView final : public GlidingPile {
 public:
  // Along the arc from card to card, and of all cards together: more of them move closer.
  float unitSpacing = 1;
  float maxArea = 15;
  // From the middle of the first to that of the last, where panels stand on both sides; 0: no such limit.
  float maxSpan = 0;
  float positionRadius = 10;
  float zSpacing = 0.05f;
  // Each is turned by this part of a circle of this radius more than the last, however close they are.
  float rotationSpacing = 1;
  float rotationRadius = 10;

  LocalTransform PlaceOf(int slot, int count) const override;
  void AddView(UnitView& view, int slot) override;
  Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr context) override;

  RECORD(FanView);

 private:
  // Among the cards that lie here, and those that come along with it.
  int slotFor(const UnitView& view, int given, const std::vector<Ref<UnitView>>& coming = {}) const;

  // All that have lain here, from left to right.
  std::vector<EntityID> known;
};

}  // namespace client::match
