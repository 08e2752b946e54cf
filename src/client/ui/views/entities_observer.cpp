/*
 * Turns a changing set of entities into registrations with the update manager, and passes each
 * update on to the notifiers. The public methods edit `entities` or `parents` and leave the rest
 * to refresh(), which works out what should be registered now and compares it with `registered`.
 */
#include "client/ui/views/entities_observer.h"

#include <algorithm>
#include <utility>

#include "client/ui/entities/entity_component.h"
#include "foundation/commands/finder.h"
#include "runtime/log.h"

namespace client::ui {

void EntitiesObserver::ObserveEntity(EntityComponent* entity) {
  if (!entity) return;
  UpdateManager& updates = UpdateManager::Get();
  if (!std::ranges::count(entities, entity)) {
    entities.push_back(entity);
    refresh();
  }
  // Also reached for an entity that is already observed, so that binding a view to the same entity
  // again still redraws it.
  updates.MarkDirty(*this);
}

void EntitiesObserver::UnobserveEntity(EntityComponent* entity) {
  // Nothing is refreshed for nullptr or an unknown entity. One that is also a parent or a parent's
  // child stays registered, because refresh() collects it again.
  if (std::erase(entities, entity)) refresh();
}

void EntitiesObserver::ObserveParentAndChildren(EntityComponent& parent) {
  if (!std::ranges::count(parents, &parent)) parents.push_back(&parent);
  refresh();
}

void EntitiesObserver::Reset() {
  entities.clear();
  parents.clear();
  refresh();
  if (auto* updates = Finder::TryFind<UpdateManager>()) updates->RemoveDirty(*this);
}

void EntitiesObserver::refresh() {
  auto* updates = Finder::TryFind<UpdateManager>();
  // `registered` stays unchanged here, so it still tells what was last registered.
  if (!updates) return;
  List wanted = entities;
  for (EntityComponent* parent : parents) {
    wanted.push_back(parent);
    wanted.insert(wanted.end(), parent->Children().begin(), parent->Children().end());
  }
  // If A and B were registered and B and C are wanted, this drops A, and the next loop registers B
  // and C.
  for (EntityComponent* entity : registered)
    if (!std::ranges::count(wanted, entity)) updates->DontUpdateMeWhenThisIsDirty(*this, entity);
  for (EntityComponent* entity : wanted) updates->UpdateMeWhenThisIsDirty(*this, entity);
  registered = std::move(wanted);
}

void EntitiesObserver::AddNotifier(DirtyBehaviour& notifier) {
  if (!std::ranges::count(notifiers, &notifier, &Ref<DirtyBehaviour>::Get)) notifiers.emplace_back(&notifier);
}

void EntitiesObserver::RemoveNotifier(DirtyBehaviour& notifier) {
  // Leaves a gap, because DirtyUpdate() may be looping over the notifiers.
  std::ranges::replace(notifiers, &notifier, Ref<DirtyBehaviour>(), &Ref<DirtyBehaviour>::Get);
}

void EntitiesObserver::DirtyUpdate() {
  // The change may have been to a parent's list of children, so the registrations are brought up
  // to date before anything is drawn.
  if (!parents.empty()) refresh();
  std::erase(notifiers, nullptr);
  // Uses an index because a notifier may add others during its update, which can reallocate the
  // vector. Those added are reached in the same pass.
  for (std::size_t next = 0; next < notifiers.size(); ++next)
    if (DirtyBehaviour* notifier = notifiers[next].Get()) CatchAndLog([&] { notifier->DirtyUpdate(); }, notifier);
}

}  // namespace client::ui
