/*
 * Keeps the ordered list of the views in a container, together with each view's holder and
 * position request. Init() drops the old views, then CreateView() spawns and binds a view for each
 * accepted child, AddView() gives it a slot, and LayoutViews() places them. A view in the list
 * points back to its container through `holder`, so the list and the view must change together:
 * AddView() sets both, and release() clears both. Moves use the same methods to hand a view from
 * one container to another without respawning it.
 */
#include "client/ui/views/container_view.h"

#include <algorithm>

#include "client/ui/moves/path_provider.h"
#include "client/ui/moves/spaces.h"
#include "client/ui/views/view_manager.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::ui {

void ContainerView::Init(EntityComponent* entity, EntityView* parentView) {
  // The old registration and views are dropped before the base class binds the new entity. For a
  // null entity, as in Reset(), nothing is created afterwards and the container stays empty.
  unregister();
  despawnViews();
  EntityView::Init(entity, parentView);
  if (entity) {
    if (registers) ViewManager::Get().AddView(*this);
    for (EntityComponent* child : entity->Children())
      if (createsViewOnInit(*child)) AddView(CreateView(*child), -1);
  }
  LayoutViews();
}

void ContainerView::despawnViews() {
  // Loops over a copy, because release() erases from `views` and would invalidate the iterators of
  // a loop over it. A view that is already destroyed is only taken off the list.
  for (UnitView* view : std::vector(views)) {
    release(*view);
    if (!view->Destroyed()) view->DestroyNow();
  }
}

void ContainerView::onDespawn() {
  EntityView::onDespawn();
  despawnViews();
}

UnitView* ContainerView::ViewForComponent(const EntityComponent* entity) const {
  const auto found = std::ranges::find(views, entity, &UnitView::Data);
  return found == views.end() ? nullptr : *found;
}

UnitView& ContainerView::CreateView(EntityComponent& entity) {
  auto* provider = Object().Find<UnitViewProvider>();
  // A missing provider is added to the container's object, so a default one stays there after the
  // first view.
  UnitView& view = (provider ? *provider : Object().Add<UnitViewProvider>()).GetUnitView(entity);
  view.Init(&entity, this);
  view.Object().SetParent(&ContainerForViewAndSlot(view, -1));
  view.own.Parent = view.Object().Parent();
  if (registers) ViewManager::Get().AddView(view);
  return view;
}

void ContainerView::AddView(UnitView& view, int slot) {
  // The view leaves its old slot first, even if this container already holds it, so `slot` refers
  // to the list without it. Moving A to slot 2 in A, B, C first leaves B, C and then gives B, C,
  // A.
  if (view.holder) view.holder->RemoveView(view);
  if (slot < 0 || slot > std::ssize(views)) slot = static_cast<int>(views.size());
  views.insert(views.begin() + slot, &view);
  view.holder = this;
  view.parent = this;
  SceneObject& under = ContainerForViewAndSlot(view, slot);
  SetParentAsSeen(view.Object(), under);
  view.holderPosition = view.Request({.Requester = this, .Parent = &under, .MoveLayer = moveLayer});
  markDirty();
}

void ContainerView::RemoveView(UnitView& view) {
  // A view held by another container must not reach release(), which would clear that container's
  // claim while its list still had the view.
  if (view.Holder() != this)
    return LogError("[ContainerView] Error view does not exist in positionMap : {}", view.Name());
  release(view);
}

void ContainerView::release(UnitView& view) {
  std::erase(views, &view);
  view.holder = nullptr;
  view.holderPosition = nullptr;
}

UnitPosition* ContainerView::GetUnitPositionFor(const UnitView& view) const {
  return view.Holder() == this ? view.holderPosition.get() : nullptr;
}

void ContainerView::UpdatePosition(UnitView& view, const LocalTransform& place, int slot) {
  UnitPosition* request = GetUnitPositionFor(view);
  // Unlike RemoveView(), this ignores a view that isn't held here, without logging an error.
  if (!request) return;
  request->Position = place;
  request->Parent = &ContainerForViewAndSlot(view, slot);
  view.UpdatePosition(*request);
}

SceneObject& ContainerView::ContainerForViewAndSlot(UnitView&, int) { return container ? *container : Object(); }

// Sorts the views' objects by slot, because on a canvas later siblings are drawn on top.
void ContainerView::stackInOrder() {
  const SceneObject& under = container ? *container : Object();
  // Each view in turn goes behind all its siblings, so the last slot ends up last. With children
  // X, B, A and slots A, B, the order becomes X, B, A and then X, A, B. Views under another parent
  // are left alone.
  for (UnitView* view : views)
    if (view->Object().Parent() == &under) view->Object().SetSiblingIndex(under.Children().size());
}

void ContainerView::AddPathToContext(MoveContext& context) {
  // An explicit `pathGroup` comes first, then a provider on this object, and last the view
  // manager.
  if (auto* provider = pathGroup ? pathGroup.Get() : Object().Find<PathProvider>())
    return provider->AddPathToContext(context);
  ViewManager::Get().AddPathToContext(context);
}

std::vector<LocalTransform> ContainerView::GetPositionsFor(const MoveContext& context) {
  // Gives every slot the same default transform, so the result has exactly one entry per slot.
  return std::vector<LocalTransform>(context.slots.size());
}

UnitView& UnitViewProvider::GetUnitView(EntityComponent&) {
  const TemplatePtr& chosen = viewTemplateOverride ? viewTemplateOverride : ViewManager::Get().defaultUnit;
  UnitView& view = PoolManager::Get().Spawn<UnitView>(chosen);
  // Set after each spawn, because a pooled view may still have the layer from an earlier use.
  view.Layer = viewLayer;
  return view;
}

// `register` is a reserved word in C++, so the member can't have the same name as its key.
DESCRIBE_RECORD(ContainerView, EntityView, MEMBER(registers, "register"), MEMBER(container, "container"),
                MEMBER(destinationID, "destinationID"), MEMBER(moveLayer, "moveLayer"), MEMBER(pathGroup, "pathGroup"))
DESCRIBE_RECORD(UnitViewProvider, void, MEMBER(viewTemplateOverride, "viewTemplateOverride"),
                MEMBER(viewLayer, "viewLayer"))

}  // namespace client::ui
