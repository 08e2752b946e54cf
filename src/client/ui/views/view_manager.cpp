/*
 * Keeps a table of views by layer and entity ID, and ties the views of the scenes to the entities
 * of a match. OnDeserialize() and DeserializeOverTime() bind the views and then raise
 * OnStateInitialize. Clear() goes the other way: it resets the containers, empties the table and
 * raises OnStateUninitialize last, so that its handlers find no views.
 */
#include "client/ui/views/view_manager.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "client/ui/entities/entities.h"
#include "client/ui/moves/path_provider.h"
#include "client/ui/views/container_view.h"
#include "foundation/commands/finder.h"
#include "runtime/log.h"

namespace client::ui {
namespace {

// Logs exceptions, so that one view that is set up wrongly doesn't leave all views after it blank.
void bindToItsEntity(MirrelView* view) {
  // The list of views is made before the first is bound, so binding one may have destroyed another
  // that is still to come.
  if (view->Destroyed()) return;
  CatchAndLog([&] { view->InitFromContext({EntitiesProvider::Find().Entities()}); }, view);
}

}  // namespace

ViewManager& ViewManager::Get() { return Finder::FindOrThrow<ViewManager>(); }

void ViewManager::AddView(EntityView& view, int layer) {
  const EntityID id = view.EntityId();
  if (const EntityView* known = Find(id, layer)) {
    // Adding a view twice has no effect, so its `registrations` get no duplicates.
    if (known == &view) return;
    throw std::logic_error("View already registered for " + id.ToString());
  }
  const auto enter = [&](int on) {
    layers[on][id] = &view;
    view.registrations.emplace_back(id, on);
  };
  enter(layer);
  // A container on another layer, such as ViewLayers::UI, gets no second entry, so FindContainer()
  // doesn't find it.
  if (layer == ViewLayers::Default && dynamic_cast<ContainerView*>(&view)) enter(ViewLayers::Container);
}

void ViewManager::RemoveView(EntityID id, int layer) { layers[layer].erase(id); }

EntityView* ViewManager::Find(EntityID id, int layer) const {
  const auto views = layers.find(layer);
  if (views == layers.end()) return nullptr;
  const auto found = views->second.find(id);
  return found == views->second.end() ? nullptr : found->second.Get();
}

ContainerView* ViewManager::FindContainer(EntityID id) const {
  return dynamic_cast<ContainerView*>(Find(id, ViewLayers::Container));
}

EntityView& ViewManager::ViewFor(EntityID id, int layer) const {
  if (EntityView* view = Find(id, layer)) return *view;
  const auto* provider = Finder::TryFind<EntitiesProvider>();
  // The entity is only looked up to put its path into the message. Without loaded entities, the
  // message has just the ID.
  const EntityComponent* entity = provider && provider->Initialized() ? provider->Entities().Find(id) : nullptr;
  throw std::out_of_range("View Not Found For " + (entity ? entity->GetPath() + " : " : "") + id.ToString());
}

UnitView* ViewManager::RegenerateViewFor(EntityID id) {
  // The result is also nullptr if the entity's view on the default layer isn't a UnitView.
  auto* unit = dynamic_cast<UnitView*>(Find(id));
  if (unit) unit->Regenerate();
  return unit;
}

void ViewManager::AddPathToContext(MoveContext& context) const {
  if (pathGroup) pathGroup->AddPathToContext(context);
}

void ViewManager::OnDeserialize() {
  for (MirrelView* view : Scenes::Main().FindAll<MirrelView>()) bindToItsEntity(view);
  OnStateInitialize.Raise();
}

Steps<Wait> ViewManager::DeserializeOverTime() {
  constexpr int viewsInAFrame = 5;
  const Ref<ViewManager> self = this;
  // Holds Refs instead of pointers, because views may be destroyed between the frames.
  std::vector<Ref<MirrelView>> views;
  for (MirrelView* view : Scenes::Main().FindAll<MirrelView>()) views.emplace_back(view);
  for (std::size_t at = 0; at < views.size(); ++at) {
    // Waits before the views 5, 10 and so on, but not before the first: 12 views are bound in
    // groups of 5, 5 and 2.
    if (at > 0 && at % viewsInAFrame == 0) co_yield NextFrame{};
    // During the wait, the manager may have been destroyed or the entities unloaded. Then the rest
    // stays unbound, and OnStateInitialize isn't raised.
    if (!self || !EntitiesProvider::Find().Initialized()) co_return;
    if (views[at]) bindToItsEntity(views[at].Get());
  }
  OnStateInitialize.Raise();
}

void ViewManager::Clear() {
  // Collects the containers first, because a despawned view leaves `layers`, which must not change
  // during the loop over it.
  std::vector<ContainerView*> containers;
  for (const auto& [id, view] : layers[ViewLayers::Container])
    if (auto* container = dynamic_cast<ContainerView*>(view.Get())) containers.push_back(container);
  // The hash map has no dependable order, so sorting by ID makes the order of the resets
  // independent of it.
  std::ranges::sort(containers, {}, &ContainerView::InstanceId);
  for (ContainerView* container : containers) container->Reset();
  layers.clear();
  OnStateUninitialize.Raise();
}

DESCRIBE_RECORD(ViewManager, void, MEMBER(defaultUnit, "defaultUnit"), MEMBER(pathGroup, "pathGroup"),
                MEMBER(flightLayer, "flightLayer"), MEMBER(OnStateInitialize, "onStateInitialize"),
                MEMBER(OnStateUninitialize, "onStateUninitialize"))

}  // namespace client::ui
