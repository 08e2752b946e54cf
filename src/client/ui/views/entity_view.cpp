/*
 * Binds views to entities, and undoes this when a view is despawned. InitFromContext() chooses an
 * entity and hands it to Init(), which publishes the entity's data, runs the strategy and has the
 * entity observed. EntityViewInitializer starts the same path for a list of views.
 */
#include "client/ui/views/entity_view.h"

#include "client/ui/entities/entities.h"
#include "client/ui/views/managed_data.h"
#include "client/ui/views/observer.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void EntityView::Init(EntityComponent* entity, EntityView* parentView) {
  // Called for its side effect: it makes sure that the view listens for its despawn, even if
  // onAwake() hasn't run yet.
  Poolable();
  parent = parentView;
  if (entity != data) dataObserver.UnobserveEntity(data);
  data = entity;
  // This may release the previous entity, so that one has to be unobserved by now.
  keptData = entity ? entity->Composition() : nullptr;
  if (auto* provider = Object().Find<ManagedDataProvider>()) provider->SetData(keptData);
  // The strategy already sees the new Data() and Parent().
  if (initStrategy) initStrategy->Init(*this);
  dataObserver.ObserveEntity(data);

  // Attaches the observers before their onStart(). Otherwise, a view that is created within UpdateManager::Drain()
  // would be visible for a frame before they draw it.
  if (entity && !std::exchange(observersAttached, true))
    for (Observer* observer : Object().FindAllBelow<Observer>())
      if (observer->ActiveAndEnabled() && observer->Object().FindAbove<EntityView>() == this) observer->attach();
}

void EntityView::InitFromContext(const EntityInitializationContext& context) {
  auto* provider = Object().Find<EntityViewDataProvider>();
  EntityComponent* provided = provider ? provider->ProvideData(context) : nullptr;
  if (provided || context.data) Init(provided ? provided : context.data, context.parent);
}

void EntityView::onDespawn() {
  MirrelView::onDespawn();
  unregister();
  // Must come before `keptData` is cleared, because the observer holds bare pointers to the
  // entity. The notifiers stay, and so does `observersAttached`, so the next Init() doesn't attach
  // them again.
  dataObserver.Reset();
  data = nullptr;
  keptData = nullptr;
  parent = nullptr;
  Layer = 0;
}

void EntityView::unregister() {
  auto* manager = Finder::TryFind<ViewManager>();
  // The list is emptied first, so a second call does nothing. An entry is removed only if it still
  // leads to this view, since another view may have taken it over.
  for (const auto& [id, layer] : std::exchange(registrations, {}))
    if (manager && manager->Find(id, layer) == this) manager->RemoveView(id, layer);
}

EntityComponent* PlaymatViewDataProvider::ProvideData(const EntityInitializationContext& context) {
  return context.data ? context.data : context.entities.Playmat();
}

void EntityViewInitializer::Init() {
  const EntitiesProvider& provider = EntitiesProvider::Find();
  if (!provider.Initialized()) return;
  // The context names no entity, so a view without an EntityViewDataProvider on its object stays
  // as it is.
  for (const Ref<EntityView>& view : views)
    if (view) view->InitFromContext({provider.Entities()});
}

DESCRIBE_RECORD(EntityView, MirrelView, MEMBER(initStrategy, "initStrategy"))
DESCRIBE_RECORD(PlaymatViewDataProvider, void)
DESCRIBE_RECORD(EntityViewInitializer, void, MEMBER(views, "views"), OPERATION(Init, "Init"))

}  // namespace client::ui
