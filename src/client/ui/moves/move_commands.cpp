/*
 * Runs moves of unit views between containers as routines. Each execute() has a container add a
 * path to the context where one is needed, and then runs moveViews(), which assigns the slots,
 * starts the flights, waits for those that block and settles the destination. The commands differ
 * in the hooks that moveViews() calls. An introduction and a later move of the same views
 * cooperate: the first keeps the views hidden, and the second releases them when it reaches them.
 */
#include "client/ui/moves/move_commands.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/ui/moves/path_animator.h"
#include "client/ui/moves/spaces.h"

namespace client::ui {

void MirrelMoveCommand::AddView(int positionInParent, UnitView& view) {
  context->AddView(positionInParent, view);
  // A move within one container doesn't change its number of views. New views have no start, so
  // they count.
  if (context->start != context->dest) ++context->newSize;
}

Steps<Wait> MirrelMoveCommand::moveViews() {
  // The container may disappear while the command waits, so `dest` is checked again before it is
  // used after a wait.
  const Ref<ContainerView> dest = context->dest;
  if (dest) co_yield dest->OnPrepareToReceiveEntities(context);
  if (!dest) co_return;

  // Computed once, before the loop adds any view, so staggered views all aim at the same final
  // arrangement.
  const std::vector<LocalTransform> places = placesIn(*dest);
  // Shared with the callbacks of the flights, so that the count stays valid even if a callback
  // outlives this routine.
  const auto blocking = std::make_shared<int>(0);
  for (std::size_t i = 0; i < context->views.size() && dest; ++i) {
    UnitView* view = context->views[i].Get();
    if (!view || !view->Data()) continue;
    const int slot = context->slots[i];
    if (view->Holder() != dest.Get()) dest->AddView(*view, slot);
    dest->UpdatePosition(*view, places[i], slot);
    // A view that doesn't set off now already has its slot and position in the destination.
    if (!setsOff(*view)) continue;

    // Counted before Fly(), so that a flight that unblocks at once brings the count back to 0.
    ++*blocking;
    Flight flight{.parent = &dest->ContainerForViewAndSlot(*view, slot), .place = places[i]};
    flight.onUnblock = [blocking] { --*blocking; };
    aim(*view, flight);
    Fly(*context, *view, std::move(flight));
    if (context->HasStagger()) co_yield Seconds{context->GetStagger()};
  }
  // The start is told when the last view has set off, not when all have arrived.
  if (context->start) co_yield context->start->OnEntitiesRemoved(context);
  while (*blocking > 0) co_yield NextFrame{};
  if (dest) settle(*dest);
}

// Lays out the destination, unless the move also began there. Such a move may have left gaps for other views that
// haven't arrived yet, and a new layout would close them.
void MirrelMoveCommand::settle(ContainerView& dest) const {
  if (context->start.Get() != &dest) dest.LayoutViews();
}

void EntitiesIntroducedGroupCommand::CreateView(EntityComponent& entity) {
  ContainerView& dest = *context->dest;
  if (dest.ViewForComponent(&entity)) return;
  UnitView& view = dest.CreateView(entity);
  hidden.push_back(
      {&view, view.Request({.Parent = view.Object().Parent(), .MoveLayer = context->MoveLayer, .Show = false})});
  // `newSize` is read before AddView() raises it. If the destination had three views when the
  // context was made, the new ones get the slots 3, 4 and so on.
  AddView(context->newSize, view);
}

// Marks are only added, so several later moves can each take over some of the views.
void EntitiesIntroducedGroupCommand::HandOverTo(const MoveContext& laterMove) {
  for (Hidden& each : hidden)
    each.handedOver |= std::ranges::count(laterMove.views, each.view, &Ref<UnitView>::Get) > 0;
}

void EntitiesIntroducedGroupCommand::Release(const UnitView& view) {
  // Erasing the entry drops the request that hides the view. For a view that isn't in the list,
  // nothing happens, so a move can release all its views without checking.
  std::erase_if(hidden, [&](const Hidden& each) { return each.view == &view; });
}

// A view that was handed over keeps its request and stays hidden in its slot. Any other view
// becomes visible just before it flies.
bool EntitiesIntroducedGroupCommand::setsOff(UnitView& view) {
  const auto found = std::ranges::find(hidden, &view, &Hidden::view);
  if (found != hidden.end() && found->handedOver) return false;
  Release(view);
  return true;
}

Steps<Wait> EntitiesIntroducedGroupCommand::execute() {
  if (context->dest) context->dest->AddPathToContext(*context);
  co_yield Each(moveViews());
}

void EntitiesMovedGroupCommand::Follow(std::shared_ptr<EntitiesIntroducedGroupCommand> introduction) {
  // Only views that the context contains now are marked. The stored pointer then keeps the
  // introduction, and with it the requests that hide the views, until this move.
  introduction->HandOverTo(*context);
  introductions.push_back(std::move(introduction));
}

bool EntitiesMovedGroupCommand::setsOff(UnitView& view) {
  for (const auto& introduction : introductions) introduction->Release(view);
  return true;
}

Steps<Wait> EntitiesMovedGroupCommand::execute() {
  // The container that the views leave provides the path. An introduction asks the destination
  // instead.
  if (context->start) context->start->AddPathToContext(*context);
  co_yield Each(moveViews());
}

std::vector<LocalTransform> EntityExplicitMovedCommand::placesIn(ContainerView& dest) const {
  std::vector<LocalTransform> places;
  // Adds a place even for a view that is gone, because moveViews() uses the same index for views,
  // slots and places.
  for (std::size_t i = 0; i < context->views.size(); ++i) {
    UnitView* view = context->views[i].Get();
    const SceneObject* under = view ? &dest.ContainerForViewAndSlot(*view, context->slots[i]) : nullptr;
    const SceneObject* parent = position.Parent.Get();
    // If the slot is under another object than the chosen parent, the same local numbers would
    // mean another place, so the position is converted by way of global space.
    places.push_back(under && parent && under != parent
                         ? AsSeenFrom(position.Position.ToGlobal(parent), *parent, *under).ToLocal(under)
                         : position.Position);
  }
  return places;
}

Steps<Wait> EntityExplicitMovedCommand::execute() {
  if (context->start && !context->Path) context->start->AddPathToContext(*context);
  co_yield Each(moveViews());
}

std::string EntitiesMovedGroupCommand::ToString() const {
  return fmt::format("[EntitiesMovedGroupCommand  {} {}]", context->sequenceName, context->views.size());
}

}  // namespace client::ui
