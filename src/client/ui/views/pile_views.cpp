/*
 * Computes the places of a container's views and moves the views when their number changes.
 * GlidingPile gets each place from PlaceOf(), which PileView implements as a formula, and
 * glideTo() moves the views that are already there before others arrive and after some have left.
 * SlottedPileView reads its places from the objects that markers() returns, and
 * CountDependentSlottedPileView overrides this to choose among several lists.
 */
#include "client/ui/views/pile_views.h"

#include <algorithm>
#include <utility>

#include "client/ui/moves/move_commands.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::ui {
namespace {

// Takes the command by value, so that the coroutine's frame keeps it alive during the move.
Steps<Wait> runMove(CommandPtr move) { co_yield RoutinePtr(move); }

}  // namespace

void GlidingPile::LayoutViews() {
  const int count = static_cast<int>(Views().size());
  for (int slot = 0; slot < count; ++slot) UpdatePosition(*Views()[slot], PlaceOf(slot, count), slot);
}

std::vector<LocalTransform> GlidingPile::GetPositionsFor(const MoveContext& context) {
  // A negative `newSize` stands for the current number of views. Slots out of range get the last
  // place: with a count of 5, both -1 and 7 become 4.
  const int count = context.newSize < 0 ? static_cast<int>(Views().size()) : context.newSize;
  std::vector<LocalTransform> places;
  for (const int slot : context.slots) places.push_back(PlaceOf(slot < 0 || slot >= count ? count - 1 : slot, count));
  return places;
}

Steps<Wait> GlidingPile::OnPrepareToReceiveEntities(MoveContextPtr context) {
  if (context->start.Get() == this) return {};
  std::vector<UnitView*> order = Views();
  for (std::size_t i = 0; i < context->views.size(); ++i) {
    if (std::ranges::count(Views(), context->views[i].Get())) continue;
    // For the views A, B, C and an arrival at slot 1, the order becomes A, nullptr, B, C, so B
    // glides to slot 2 and C to slot 3. A slot past the end is appended.
    order.insert(order.begin() + std::min<std::size_t>(context->slots[i], order.size()), nullptr);
  }
  return glideTo(order);
}

Steps<Wait> GlidingPile::OnEntitiesRemoved(MoveContextPtr context) {
  if (context->dest.Get() == this) return {};
  return glideTo(Views());
}

Steps<Wait> GlidingPile::glideTo(const std::vector<UnitView*>& order) {
  const auto context = std::make_shared<MoveContext>("SecondaryMove", this, this);
  context->MoveLayer = MoveLayers::SecondaryMove;
  // Includes the gaps, so the places are already those for the final number of views.
  context->newSize = static_cast<int>(order.size());
  for (int slot = 0; slot < context->newSize; ++slot)
    if (order[slot]) context->AddView(slot, *order[slot]);
  if (context->views.empty()) return {};
  return runMove(std::make_shared<EntitiesMovedGroupCommand>(context));
}

LocalTransform PileView::PlaceOf(int slot, int count) const {
  // At least 1, so that an empty pile doesn't divide by zero.
  const auto number = static_cast<float>(std::max(count, 1));
  const vec3 fitting = glm::min(step, bounds / number);
  // Along one axis with step 2, bounds 6, pivot 1 and align 0.5, 4 views are 1.5 apart. The row is
  // 4.5 long, which leaves 1.5, so it begins at 0.75 and ends at 5.25. With 2 views, the distance
  // is the full 2, and they are at 2 and 4.
  const vec3 first = bounds * (pivot - vec3(1)) + (bounds - fitting * (number - 1)) * align;
  return {.position = first + fitting * static_cast<float>(slot)};
}

LocalTransform SlottedPileView::placeOf(int slot) {
  const Markers& all = markers();
  if (all.empty()) return {};
  const Ref<SceneObject>& marker = all[std::min<std::size_t>(slot, all.size() - 1)];
  return marker ? LocalTransform::Of(*marker) : LocalTransform{};
}

void SlottedPileView::LayoutViews() {
  // Called for its side effect: without views, the loop never gets to placeOf(), but an override
  // may still have to switch its markers.
  markers();
  for (int slot = 0; slot < std::ssize(Views()); ++slot) UpdatePosition(*Views()[slot], placeOf(slot), slot);
}

std::vector<LocalTransform> SlottedPileView::GetPositionsFor(const MoveContext& context) {
  if (markers().size() < context.slots.size()) LogError("{}: {} < {}", Name(), markers().size(), context.slots.size());
  std::vector<LocalTransform> places;
  for (const int slot : context.slots) places.push_back(placeOf(slot));
  return places;
}

const SlottedPileView::Markers& CountDependentSlottedPileView::markers() {
  const auto found = std::ranges::find(countSlotOverrides, Data() ? Data()->Children().size() : 0, &Markers::size);
  const Markers& wanted = found == countSlotOverrides.end() ? slots : *found;
  // `shown` points to `slots` or into `countSlotOverrides`, so that vector must not be resized
  // once this has run.
  if (shown == &wanted) return wanted;
  // The first time, nothing has been shown yet, so the default markers are hidden.
  for (const Ref<SceneObject>& marker : shown ? *shown : slots)
    if (marker) marker->SetActive(false);
  // Runs after the hiding, so a marker that is in both lists ends up active.
  for (const Ref<SceneObject>& marker : wanted)
    if (marker) marker->SetActive(true);
  shown = &wanted;
  return wanted;
}

DESCRIBE_RECORD(PileView, ContainerView, MEMBER(step, "step"), MEMBER(bounds, "bounds"), MEMBER(pivot, "pivot"),
                MEMBER(align, "align"))
DESCRIBE_RECORD(SlottedPileView, ContainerView, MEMBER(slots, "slots"))
DESCRIBE_RECORD(CountDependentSlottedPileView, SlottedPileView, MEMBER(countSlotOverrides, "countSlotOverrides"))

}  // namespace client::ui
