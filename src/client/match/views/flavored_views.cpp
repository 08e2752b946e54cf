#include "client/match/views/flavored_views.h"

#include <utility>

#include "client/match/layouts/layout_pile.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::match {

UnitView& FlavoredUnitViewProvider::GetUnitView(EntityComponent& entity) {
  return *GetUnitView(WithEntityContext(WithPileContext({}, *this), entity), true);
}

UnitView* FlavoredUnitViewProvider::GetUnitView(const TemplateFlavorContext& wanted, bool fallbackToDefault) {
  const TemplatePtr chosen = ChooseTemplate(*this, "match/units", wanted);
  if (!chosen && !fallbackToDefault) return nullptr;
  return &PoolManager::Get().Spawn<UnitView>(chosen ? chosen : ViewManager::Get().defaultUnit);
}

void TransformableUnitView::start() {
  unit = dynamic_cast<UnitView*>(Parent());
  if (unit) moves = unit->OnPositionsChanged.Listen([this] { requeue(); });
}

// Requests an update of the unit's face, the child view that draws the unit. The face must always match the unit's new
// place, so it is updated even if that was already done in this frame.
void TransformableUnitView::requeue() {
  auto* updates = Finder::TryFind<UpdateManager>();
  if (!updates || !Data()) return;
  updates->RemoveDirty(*this);
  updates->MarkDirty(*this);
}

// `subView` isn't despawned here, since it returns to its pool together with the unit.
void TransformableUnitView::despawned() {
  subView = nullptr;
  follow(nullptr);
}

void TransformableUnitView::follow(PileFlavors* flavors) {
  auto* updates = Finder::TryFind<UpdateManager>();
  if (!updates || flavors == followed.Get()) return;
  updates->DontUpdateMeWhenThisIsDirty(*this, followed);
  updates->UpdateMeWhenThisIsDirty(*this, flavors);
  followed = flavors;
}

void TransformableUnitView::DirtyUpdate() {
  const UnitPosition* position = unit ? unit->CurrentPosition() : nullptr;
  if (!Object().ActiveInHierarchy() || (position && !position->Show)) return;

  TemplatePtr chosen;
  if (Data()) {
    PileFlavors* place = position && position->Requester ? position->Requester->Object().Find<PileFlavors>() : nullptr;
    if (!place && Parent()->Parent()) place = Parent()->Parent()->Object().Find<PileFlavors>();
    follow(place);
    TemplateFlavorContext wanted = WithEntityContext(WithPileContext({}, *this), *Data());
    if (dynamic_cast<HiddenPile*>(Parent()->Parent())) wanted.Flavors.insert("Hidden");
    chosen = ChooseTemplate(*this, "match/faces", place ? WithPileContext(wanted, *place) : wanted);
  }

  if (subView && (chosen != currentTemplate || subView->Data() != Data()))
    std::exchange(subView, nullptr)->DestroyNow();
  currentTemplate = chosen;
  if (chosen && !subView) {
    subView =
        &PoolManager::Get().Spawn<UnitView>(chosen, &Parent()->Poolable(), container ? container.Get() : &Object());
    subView->Layer = Parent()->Layer;
    subView->Init(Data(), Parent());
  }
  // Copies the unit's layer to its face, the child view that draws the unit. Components on the face check the layer to
  // find out whether the unit is being moved, dragged or magnified.
  if (subView && position) subView->CurrentPosition()->MoveLayer = position->MoveLayer;
}

DESCRIBE_RECORD(FlavoredUnitViewProvider, void)
DESCRIBE_RECORD(TransformableUnitView, void, MEMBER(container, "container"))

}  // namespace client::match
