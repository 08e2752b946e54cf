#include "client/ui/views/unit_view.h"

#include <algorithm>
#include <utility>

#include "client/ui/views/container_view.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"

namespace client::ui {

// Usually, a view is destroyed with its container. But a view that is being dragged is the child of another object, and
// may be destroyed first. Then the container must forget it.
UnitView::~UnitView() {
  if (holder) std::erase(holder->views, this);
}

void UnitView::Init(EntityComponent* entity, EntityView* parentView) {
  EntityView::Init(entity, parentView);
  if (std::ranges::count(positions, &own)) return;
  own = {.Requester = this, .Parent = Object().Parent(), .MoveLayer = MoveLayers::None};
  positions.insert(positions.begin(), &own);
  choose();
}

UnitPositionPtr UnitView::Request(UnitPosition position) {
  UnitPositionPtr request(new UnitPosition(std::move(position)), [view = Ref<UnitView>(this)](UnitPosition* ended) {
    if (view) view->RemovePosition(*ended);
    delete ended;
  });
  positions.push_back(request.get());
  choose();
  return request;
}

void UnitView::RemovePosition(const UnitPosition& position) {
  if (std::erase(positions, &position)) choose();
}

void UnitView::UpdatePosition(const UnitPosition& position) {
  if (&position == current) requeue();
}

void UnitView::choose() {
  const auto highest = std::ranges::max_element(positions, {}, &UnitPosition::MoveLayer);
  UnitPosition* const chosen = highest == positions.end() ? nullptr : *highest;
  if (std::exchange(current, chosen) != chosen) requeue();
  OnPositionsChanged.Raise();
}

// Queues the view again, so that it is moved even if the current UpdateManager::Drain() has already updated it.
void UnitView::requeue() {
  auto* updates = Finder::TryFind<UpdateManager>();
  if (!updates) return;
  updates->RemoveDirty(*this);
  updates->MarkDirty(*this);
}

void UnitView::DirtyUpdate() {
  if (!current) return;
  const UnitPosition wanted = *current;
  if (Object().Parent() != wanted.Parent.Get()) {
    Object().SetParent(wanted.Parent.Get());
    if (holder) holder->stackInOrder();
  }
  wanted.Position.ApplyToTransform(Object());
  Object().SetActive(wanted.Show);
}

void UnitView::UnparentAndDespawn() {
  if (holder) holder->RemoveView(*this);
  DestroyNow();
}

void UnitView::onDespawn() {
  positions.clear();
  current = nullptr;
  if (holder) holder->release(*this);
  holderPosition = nullptr;
  EntityView::onDespawn();
}

DESCRIBE_RECORD(UnitView, EntityView)

}  // namespace client::ui
