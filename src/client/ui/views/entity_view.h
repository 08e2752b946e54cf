#pragma once

#include <utility>
#include <vector>

#include "client/ui/entities/entity_component.h"
#include "client/ui/views/entities_observer.h"
#include "client/ui/views/mirrel_view.h"

namespace client::ui {

// On a view's object or another one: does something more each time that the view is bound.
class EntityViewInitializationStrategy : public Component {
 public:
  virtual void Init(EntityView& view) = 0;
};

// Shows one entity at a time. The drawing is done by the observers on its object and below it (observer.h).
class EntityView : public MirrelView {
 public:
  // Binds it to an entity, or to none. Its observers draw in the next drain.
  virtual void Init(EntityComponent* entity, EntityView* parentView);
  // Binds it to what the data provider on its object picks, else to the context's entity; without either it stays.
  void InitFromContext(const EntityInitializationContext& context) override;

  // None while it is in its pool.
  EntityComponent* Data() const { return data; }
  EntityID EntityId() const { return data ? data->ID() : EntityID(); }
  // The view that it stands in, or none.
  EntityView* Parent() const { return parent.Get(); }

  // One of ViewLayers.
  int Layer = 0;
  Ref<EntityViewInitializationStrategy> initStrategy;

  void AddDataObserver(DirtyBehaviour& observer) { dataObserver.AddNotifier(observer); }
  void RemoveDataObserver(DirtyBehaviour& observer) { dataObserver.RemoveNotifier(observer); }
  // Its observers are updated for these as well, until it is despawned.
  void ObserveEntity(EntityComponent* entity) { dataObserver.ObserveEntity(entity); }
  void ObserveParentAndChildren(EntityComponent& entity) { dataObserver.ObserveParentAndChildren(entity); }

  RECORD(EntityView);

 protected:
  void onDespawn() override;
  // It is not found in the view manager any more.
  void unregister();

 private:
  friend class ContainerView;
  friend class ViewManager;

  EntityComponent* data = nullptr;
  DataCompositionPtr keptData;  // a view may outlive the tree
  Ref<EntityView> parent;
  EntitiesObserver dataObserver;
  std::vector<std::pair<EntityID, int>> registrations;  // with their layers
  bool observersAttached = false;
};

// Beside a view that stands in a scene or template: picks its entity.
class EntityViewDataProvider : public Component {
 public:
  // None where the match has no such entity.
  virtual EntityComponent* ProvideData(const EntityInitializationContext& context) = 0;
};

// The context's entity, else the playmat.
class PlaymatViewDataProvider final : public EntityViewDataProvider {
 public:
  EntityComponent* ProvideData(const EntityInitializationContext& context) override;
  RECORD(PlaymatViewDataProvider);
};

// Binds the views of something that appears in the middle of a match, such as a prompt.
class EntityViewInitializer final : public Component {
 public:
  std::vector<Ref<EntityView>> views;

  // Does nothing before the match has its tree.
  void Init();

  RECORD(EntityViewInitializer);
};

}  // namespace client::ui
