/*
 * Places the views of a pile with the help of a layout and an optional sorter, which are looked up
 * on the pile's object at each use. LayoutViews() sorts the views, lets the layout prepare for all
 * of them, and then places them one by one. The layouts differ mainly in the parent, position and
 * visibility that they write into a view's UnitPosition. The sorters only change the order in
 * which the layout sees the views.
 */
#include "client/match/layouts/layout_pile.h"

#include <algorithm>

#include "client/match/data/piece_data.h"
#include "client/match/data/template_lookup.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::match {

void IKavonViewLayout::UpdatePosition(UnitView& view, UnitPosition& position) {
  position.Position = {};
  // GetSlotFor() is virtual, so a layout that only chooses a parent needn't override this method.
  position.Parent = &GetSlotFor(view);
  position.Show = true;
}

// Places the view at once. Otherwise, a view that the layout hides would be visible until the next LayoutViews().
void KavonLayoutPile::AddView(UnitView& view, int slot) {
  ContainerView::AddView(view, slot);
  if (auto* layout = Object().Find<IKavonViewLayout>()) place(view, *layout);
}

void KavonLayoutPile::LayoutViews() {
  auto* layout = Object().Find<IKavonViewLayout>();
  if (!layout) return;
  // A copy, so that sorting doesn't change the order of the container itself.
  UnitViews sorted = Views();
  if (const auto* sorter = Object().Find<IKavonViewSorter>()) sorter->SortViews(sorted);
  // Must come before place(), because a layout may need to know all views before it can say where
  // one of them goes.
  layout->Layout(sorted);
  for (UnitView* view : sorted) place(*view, *layout);
}

void KavonLayoutPile::place(UnitView& view, IKavonViewLayout& layout) {
  // The result isn't checked for null, so the view must already belong to the pile. That is why
  // AddView() calls the base class first.
  UnitPosition& position = *GetUnitPositionFor(view);
  layout.UpdatePosition(view, position);
  view.UpdatePosition(position);
}

SceneObject& KavonLayoutPile::ContainerForViewAndSlot(UnitView& view, int slot) {
  if (auto* layout = Object().Find<IKavonViewLayout>()) return layout->GetSlotFor(view);
  WriteLog(LogKind::Warning, "No layout component connected for pile " + (Data() ? Data()->EntityName() : ""), this);
  return ContainerView::ContainerForViewAndSlot(view, slot);
}

Steps<Wait> KavonLayoutPile::OnEntitiesRemoved(MoveContextPtr) {
  // The remaining views may have to close a gap, and a layout may have to hide a part that is now
  // empty. There is nothing to wait for.
  LayoutViews();
  return {};
}

void HiddenPile::AddView(UnitView& view, int slot) {
  ContainerView::AddView(view, slot);
  GetUnitPositionFor(view)->Show = false;
}

void HiddenViewsLayout::UpdatePosition(UnitView& view, UnitPosition& position) {
  IKavonViewLayout::UpdatePosition(view, position);
  position.Show = false;
}

void SerializedReferenceViewLayout::Layout(const UnitViews& views) {
  // UpdatePosition() isn't called for an empty pile, so the view must be hidden here.
  if (views.empty()) serializedView->Object().SetActive(false);
}

void SerializedReferenceViewLayout::UpdatePosition(UnitView& view, UnitPosition& position) {
  // Takes the view's present place as its target, so it stays where the template has put it
  // instead of moving to the origin of its parent.
  position.Position = LocalTransform::Of(serializedView->Object());
  position.Parent = &GetSlotFor(view);
  position.Show = serializedView->Data();
}

void CraftedPersistentCardsSorter::SortViews(UnitViews& views) const {
  // The lower number comes first, and a card without lookup data gets 1. So a dominance card, a
  // plain card and an activated card end up in reverse order. A card with both flavors counts as
  // activated.
  std::ranges::stable_sort(views, {}, [](const UnitView* view) {
    const auto* lookup = view->Data()->TryGetOne<TemplateLookupData>();
    const auto is = [&](const char* flavor) { return lookup && lookup->Flavors().contains(flavor); };
    return is("Activated") ? 0 : is("Dominance") ? 2 : 1;
  });
}

void FundsSorter::SortViews(UnitViews& views) const {
  // The order is that of the values in Factions. Pieces without a faction count as Invalid, so
  // they stay together.
  std::ranges::stable_sort(views, {}, [](const UnitView* view) {
    const auto* faction = view->Data()->TryGetOne<FactionData>();
    return faction ? faction->Faction().value_or(Factions::Invalid) : Factions::Invalid;
  });
}

DESCRIBE_RECORD(KavonLayoutPile, ContainerView)
DESCRIBE_RECORD(HiddenPile, ContainerView, MEMBER(skipCreationFor, "skipCreationFor"))
DESCRIBE_RECORD(HiddenViewsLayout, void)
DESCRIBE_RECORD(SerializedReferenceViewLayout, void, MEMBER(serializedView, "serializedView"))
DESCRIBE_RECORD(SerializedReferenceViewProvider, UnitViewProvider, MEMBER(view, "view"))
DESCRIBE_RECORD(CraftedPersistentCardsSorter, void)
DESCRIBE_RECORD(FundsSorter, void)

}  // namespace client::match
