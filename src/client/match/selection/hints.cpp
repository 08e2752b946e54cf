/*
 * Switches highlights by name in the views of entities. KavonHintManager passes each switch to the
 * hinters registered for the entity, and a hinter records it in `lit` before applying it to scene
 * objects, an animator and a collider. Hints taken with Hold() also stay in `held`, so that
 * RegisterHinter() can replay them to a hinter that comes later. Those set with SetHint() alone
 * reach just the hinters present at that moment.
 */
#include "client/match/selection/hints.h"

#include <algorithm>
#include <cstddef>
#include <memory>

#include "client/match/nodes/selection.h"
#include "client/ui/views/unit_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "platform/animation/animator.h"
#include "platform/scene/collider.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void KavonHinter::start() {
  for (const auto& [hint, object] : shows) show(hint, IsOn(hint));
  // The loop sets the collider only if `shows` has an entry for Strong, so it is set here in any
  // case.
  if (hintLinkedCollider) hintLinkedCollider->SetEnabled(IsOn(Hints::Strong));
}

// Sets the hints again, because an animator loses its parameters while it is inactive.
void KavonHinter::onEnable() {
  for (const std::string& hint : lit) show(hint, true);
}

void KavonHinter::DirtyUpdate() {
  // Without a parent view on the default layer, the empty ID makes showFor() end the registration
  // and switch off what is lit.
  showFor(Parent() && Parent()->Layer == ViewLayers::Default ? Parent()->EntityId() : EntityID());
}

void KavonHinter::showFor(EntityID entity) {
  if (entity == entityID) return;
  entityID = entity;
  registration = nullptr;
  // Iterates over a copy, because SetHint() erases from `lit`.
  for (const std::string& hint : std::vector(lit)) SetHint(hint, false);
  if (auto* manager = entity ? Finder::TryFind<KavonHintManager>() : nullptr)
    registration = manager->RegisterHinter(entity, *this);
}

bool KavonHinter::IsOn(std::string_view hint) const { return std::ranges::find(lit, hint) != lit.end(); }

void KavonHinter::SetHint(std::string_view hint, bool on) {
  // Keeps a hint in `lit` at most once, so one call switches it off however often it was switched
  // on.
  if (on == IsOn(hint)) return;
  if (on) {
    lit.emplace_back(hint);
  } else {
    std::erase(lit, hint);
  }
  show(hint, on);
}

void KavonHinter::show(std::string_view hint, bool on) const {
  const std::string name(hint);
  if (const auto* object = shows.Find(name); object && *object) (*object)->SetActive(on);
  if (hintAnimator && hintAnimator->FindParameter(ParameterHash(name))) hintAnimator->SetBool(name, on);
  if (hintLinkedCollider && hint == Hints::Strong) hintLinkedCollider->SetEnabled(on);
}

void ClearingHinter::SetHint(std::string_view hint, bool on) {
  KavonHinter::SetHint(hint, on);
  if (hint != Hints::BuildingSlot && hint != Hints::CantAffordBuild) return;
  const auto& marks = hint == Hints::BuildingSlot ? buildingSlotMarks : buildingSlotCantAffordIcons;
  // If slot 0 holds a unit view and slots 1 and 2 are free, BuildingSlot marks only slot 1,
  // because `on` becomes false after the first mark. CantAffordBuild marks slots 1 and 2.
  // Switching off clears every mark.
  for (std::size_t slot = 0; slot < std::min(marks.size(), buildingSlots.size()); ++slot) {
    const bool marked = on && buildingSlots[slot]->ActiveSelf() && !buildingSlots[slot]->FindBelow<UnitView>();
    marks[slot]->SetActive(marked);
    if (marked && hint == Hints::BuildingSlot) on = false;
  }
}

bool MayActivateDominance() {
  const auto* selection = Finder::TryFind<Selection>();
  const SelectionNode* node = selection ? selection->CurrentChoice() : nullptr;
  return node && node->Attributes().GetAttributeValue(KavonAttributes::CanActivateDominance, false);
}

void DominanceHinter::SetHint(std::string_view hint, bool on) {
  if (hint != Hints::Strong) return KavonHinter::SetHint(hint, on);
  const bool activates = MayActivateDominance();
  // Both hints are set on each call. Switching off thus clears the right one even if the answer of
  // MayActivateDominance() has changed since switching on.
  KavonHinter::SetHint(Hints::Strong, on && !activates);
  KavonHinter::SetHint(Hints::DominanceHint, on && activates);
}

KavonHintManager& KavonHintManager::Get() { return Finder::FindOrThrow<KavonHintManager>(); }

Subscription KavonHintManager::Hold(EntityID entity, std::string_view hint) {
  // A hint held twice has two entries here, which lets release() count the holders.
  held.emplace(entity, hint);
  SetHint(entity, hint, true);
  return Subscription(this, [self = Ref<KavonHintManager>(this), entity, name = std::string(hint)](void*) {
    if (self) self->release(entity, name);
  });
}

void KavonHintManager::release(EntityID entity, const std::string& hint) {
  const auto find = [&] {
    const auto [first, last] = held.equal_range(entity);
    const auto found = std::find_if(first, last, [&](const auto& each) { return each.second == hint; });
    // `last` may point at an entry of another entity, so a failed search returns held.end(), which
    // release() compares with.
    return found == last ? held.end() : found;
  };
  held.erase(find());
  // After two Hold() calls for the same hint, the first release leaves one entry and the hint
  // stays on. The second one switches it off.
  if (find() == held.end()) SetHint(entity, hint, false);
}

void KavonHintManager::SetHint(EntityID entity, std::string_view hint, bool on) {
  const auto found = hinters.find(entity);
  if (found == hinters.end()) return;
  // The copy keeps the loop valid if a hinter registers or leaves during a call.
  for (KavonHinter* hinter : std::vector(found->second))
    if (!hinter->Destroyed()) hinter->SetHint(hint, on);
}

Subscription KavonHintManager::RegisterHinter(EntityID entity, KavonHinter& hinter) {
  hinters[entity].push_back(&hinter);
  for (auto [each, last] = held.equal_range(entity); each != last; ++each) hinter.SetHint(each->second, true);
  return Subscription(&hinter, [self = Ref<KavonHintManager>(this), entity](KavonHinter* leaving) {
    if (!self) return;
    std::erase(self->hinters[entity], leaving);
    if (self->hinters[entity].empty()) self->hinters.erase(entity);
  });
}

DESCRIBE_RECORD(KavonHinter, void, MEMBER(shows, "shows"), MEMBER(hintAnimator, "hintAnimator"),
                MEMBER(hintLinkedCollider, "hintLinkedCollider"))
DESCRIBE_RECORD(ClearingHinter, KavonHinter, MEMBER(buildingSlots, "buildingSlots"),
                MEMBER(buildingSlotMarks, "buildingSlotMarks"),
                MEMBER(buildingSlotCantAffordIcons, "buildingSlotCantAffordIcons"))
DESCRIBE_RECORD(DominanceHinter, KavonHinter)
DESCRIBE_RECORD(KavonHintManager, void)

}  // namespace client::match
