/*
 * Computes where cards lie on an arc, and in which order. The order comes from `known`, which
 * keeps cards even after they have left. OnPrepareToReceiveEntities() corrects the slots of
 * arriving cards before the move, and AddView() looks up the slot again and records new cards.
 */
#include "client/match/layouts/fan_view.h"

#include <algorithm>
#include <cmath>

#include "client/ui/moves/move_context.h"
#include "foundation/json/json.h"

namespace client::match {

LocalTransform FanView::PlaceOf(int slot, int count) const {
  const float fromMiddle = static_cast<float>(slot) - static_cast<float>(count - 1) / 2;
  // With the default values, 20 cards get min(1, 15 / 20) = 0.75 each.
  float spacing = std::min(unitSpacing, maxArea / static_cast<float>(count));
  if (maxSpan > 0 && count > 1) spacing = std::min(spacing, maxSpan / static_cast<float>(count - 1));
  const float angle = fromMiddle * spacing / positionRadius;
  // Zero in the middle and negative towards both ends. With the default values, the last of 5
  // cards has an angle of 2 * 1 / 10 = 0.2, so it lies about 0.2 lower than the middle one.
  const float height = positionRadius * (std::cos(angle) - 1);
  return {.position = {positionRadius * std::sin(angle), height, fromMiddle * zSpacing},
          .rotation = glm::angleAxis(fromMiddle * rotationSpacing / rotationRadius, vec3(0, 0, -1))};
}

void FanView::AddView(UnitView& view, int slot) {
  GlidingPile::AddView(view, slotFor(view, slot));
  if (std::ranges::count(known, view.EntityId())) return;
  // A new card is recorded right after the nearest known card to its left. If `known` is A, B, C
  // while B is away, and D is added after C, the result is A, B, C, D, and B can still return
  // between A and C.
  auto place = known.begin();
  for (const UnitView* other : Views()) {
    if (other == &view) break;
    const auto itsPlace = std::ranges::find(known, other->EntityId());
    if (itsPlace != known.end()) place = itsPlace + 1;
  }
  known.insert(place, view.EntityId());
}

Steps<Wait> FanView::OnPrepareToReceiveEntities(MoveContextPtr context) {
  for (std::size_t i = 0; i < context->views.size(); ++i) {
    const UnitView* view = context->views[i].Get();
    if (view && view->Holder() != this) context->slots[i] = slotFor(*view, context->slots[i], context->views);
  }
  return GlidingPile::OnPrepareToReceiveEntities(context);
}

// Counts the cards that belong before this one. If `known` is A, B, C, D, and B and D return
// together to A and C, B gets slot 1 and D gets 2 + 1 = 3.
int FanView::slotFor(const UnitView& view, int given, const std::vector<Ref<UnitView>>& coming) const {
  const auto itsPlace = std::ranges::find(known, view.EntityId());
  if (itsPlace == known.end()) return given;
  const auto liesBefore = [&](const UnitView* other) { return std::ranges::find(known, other->EntityId()) < itsPlace; };
  const auto comesBefore = [&](const Ref<UnitView>& other) {
    return other && other->Holder() != this && liesBefore(other.Get());
  };
  return static_cast<int>(std::ranges::count_if(Views(), liesBefore) + std::ranges::count_if(coming, comesBefore));
}

DESCRIBE_RECORD(FanView, ContainerView, MEMBER(unitSpacing, "unitSpacing"), MEMBER(maxArea, "maxArea"),
                MEMBER(maxSpan, "maxSpan"), MEMBER(positionRadius, "positionRadius"), MEMBER(zSpacing, "zSpacing"),
                MEMBER(rotationSpacing, "rotationSpacing"), MEMBER(rotationRadius, "rotationRadius"))

}  // namespace client::match
