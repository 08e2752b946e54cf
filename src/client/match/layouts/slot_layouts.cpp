/*
 * Assigns views to slots by index, and leaves it to the derived layouts to say which object an
 * index stands for. A layout pass first brings the list of occupants up to date, then finds a slot
 * for each view, and only then adjusts the look of the slots. The derived layouts take their slots
 * from a fixed list or copy them from a prototype, and the satchel adds spare slots to the copies.
 */
#include "client/match/layouts/slot_layouts.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "client/match/data/piece_data.h"
#include "game/entities/entity_names.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/ui/label.h"
#include "runtime/log.h"

namespace client::match {

SceneObject& SlottedLayout::GetSlotFor(UnitView& view) {
  auto found = std::ranges::find(occupants, &view, &Ref<UnitView>::Get);
  if (found == occupants.end()) {
    // A slot is free if its view is gone or no longer has data. If no slot is free, the list of
    // occupants grows by one.
    found = std::ranges::find_if(occupants, [](const auto& occupant) { return !occupant || !occupant->Data(); });
    if (found == occupants.end()) found = occupants.emplace(found);
    *found = &view;
  }
  return slot(found - occupants.begin());
}

void SlottedLayout::Layout(const UnitViews& views) {
  // When collapsing, view number i simply gets slot i. Otherwise the remaining views keep their
  // indices, and gaps stay until new views fill them.
  if (collapses()) occupants.assign(views.begin(), views.end());
  // This has to come before the loop below, so that new views can take the slots of those that
  // have left.
  for (Ref<UnitView>& occupant : occupants)
    if (!std::ranges::count(views, occupant.Get())) occupant = nullptr;
  for (UnitView* view : views) {
    SceneObject& under = GetSlotFor(*view);
    // A view without a container must be moved to its slot here, since nothing else does that.
    if (view->Holder() || view->Positions().empty()) continue;
    UnitPosition& own = *view->Positions().front();
    own.Parent = &under;
    view->UpdatePosition(own);
  }
  showSlots(views.size());
}

void SlottedLayout::drawSlots(GizmosUtil& gizmos, const std::vector<Ref<SceneObject>>& slots) {
  for (const Ref<SceneObject>& slot : slots) {
    if (!slot || !slot->ActiveInHierarchy()) continue;
    // The second value is half the size, so this is a cube of size 1 that stands on the slot's
    // origin.
    Bounds box{{0, 0.5f, 0}, vec3(0.5f)};
    if (TransformOf(*slot).Rectangle()) {
      const Rect& area = RectOf(*slot).Area();
      box = {vec3(area.Center(), 0), vec3(area.Size() / 2.0f, 0)};
    }
    gizmos.DrawWireCube(*slot, box, {1, 0, 1});
  }
}

SceneObject& FixedSlottedLayout::slot(std::size_t index) {
  // An index beyond the end falls back to the first slot. If there are no slots, or the entry is
  // null, the layout's own object is used.
  if (index >= slots.size()) index = 0;
  return index < slots.size() && slots[index] ? *slots[index] : Object();
}

void FixedSlottedLayout::showSlots(std::size_t views) {
  if (views > slots.size())
    LogWarning("FixedSlottedLayout has only {} slots serlialized, but was passed in {} views!", slots.size(), views);
  for (std::size_t index = 0; index < emptyStandins.size(); ++index)
    if (emptyStandins[index]) emptyStandins[index]->SetActive(!taken(index));
}

SceneObject& OnDemandSlottedLayout::slot(std::size_t index) {
  SceneObject& prototype = OrThrow(slotPrototype.Get());
  while (slots.size() <= index) {
    // Keep this layout's slots together, because other piles may have slots in the same row.
    const SceneObject& before = reverse || slots.empty() ? prototype : OrThrow(slots.back().Get());
    SceneObject& made = Copy(prototype, prototype.Parent());
    // In reverse, each copy goes directly behind the prototype, so slots 0, 1 and 2 end up in the
    // order 2, 1, 0.
    made.SetSiblingIndex(before.SiblingIndex() + 1);
    slots.emplace_back(&made);
  }
  SceneObject& found = OrThrow(slots[index].Get());
  // This is set on each call, because showSlots() may have switched the slot off earlier.
  found.SetActive(!hideSlots);
  return found;
}

void OnDemandSlottedLayout::showSlots(std::size_t count) {
  // Called for its side effects: slot() makes the copies that don't exist yet and sets whether
  // they are active.
  for (std::size_t index = 0; index < count; ++index) slot(index);
  for (std::size_t index = count; index < slots.size(); ++index)
    if (slots[index]) slots[index]->SetActive(false);
}

// The bag area is looked up among the named piles of the satchel's parent. The result is null
// while the pile has no data or the satchel has no parent.
EntityComponent* WendrikSatchelLayout::bags() const {
  const auto* pile = Object().Find<ContainerView>();
  const EntityComponent* satchel = pile ? pile->Data() : nullptr;
  if (!satchel || !satchel->Parent()) return nullptr;
  return satchel->Parent()->GetOne<NamedPilesData>().Find(EntityNames::BagArea);
}

int WendrikSatchelLayout::PileSize() const {
  // With 6 base slots and 2 per sack, 3 sacks give 12. Without a bag area, only the base slots
  // count.
  return baseSlots + (bags() ? static_cast<int>(bags()->Children().size()) * slotsPerSack : 0);
}

void WendrikSatchelLayout::DirtyUpdate() {
  if (auto* pile = Object().Find<ContainerView>()) pile->LayoutViews();
}

void WendrikSatchelLayout::showSlots(std::size_t items) {
  if (bags()) UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, bags());
  // Negative if there are too many items. With 12 slots, 9 items leave room for 3, and 12 slots
  // are shown. With 14 items, the room is -2, so 14 slots are shown and the label says 2.
  const int room = PileSize() - static_cast<int>(items);
  OnDemandSlottedLayout::showSlots(items + std::max(room, 0));
  if (overburdenedCount) overburdenedCount->SetText(std::to_string(std::abs(room)));
  if (overburdenedIndicator) overburdenedIndicator->SetActive(room < 0);
}

DESCRIBE_RECORD(FixedSlottedLayout, void, MEMBER(slots, "slots"), MEMBER(collapseEmpty, "collapseEmpty"),
                MEMBER(emptyStandins, "emptyStandins"))
DESCRIBE_RECORD(OnDemandSlottedLayout, void, MEMBER(slotPrototype, "slotPrototype"), MEMBER(reverse, "reverse"),
                MEMBER(hideSlots, "hideSlots"))
DESCRIBE_RECORD(WendrikSatchelLayout, OnDemandSlottedLayout, MEMBER(baseSlots, "baseSlots"),
                MEMBER(slotsPerSack, "slotsPerSack"), MEMBER(overburdenedIndicator, "overburdenedIndicator"),
                MEMBER(overburdenedCount, "overburdenedCount"))

}  // namespace client::match
