#pragma once

#include <utility>
#include <vector>

#include "client/ui/entities/entity_component.h"
#include "client/ui/views/entities_observer.h"
#include "client/ui/views/mirrel_view.h"

namespace client::ui {

// Does additional work whenever EntityView::Init() is called. A view refers to it with `initStrategy`.
class EntityViewInitializationStrategy : public Component {
 public:
  virtual void Init(EntityView& view) = 0;
};

// Shows one entity at a time. The drawing is done by the observers on its object and below it (observer.h).
class EntityView : public MirrelView {
 public:
  // Makes the view show `entity`. The components that draw the entity are updated in the next UpdateManager::Drain().
  // With nullptr, the view no longer belongs to any entity.
  virtual void Init(EntityComponent* entity, EntityView* parentView);
  // Binds the view to the entity that the EntityViewDataProvider on its object picks, or else to that of `context`. If
  // both are nullptr, the view stays as it is.
  void InitFromContext(const EntityInitializationContext& context) override;

  // Returns nullptr while the view shows no entity, such as in its pool.
  EntityComponent* Data() const { return data; }
  EntityID EntityId() const { return data ? data->ID() : EntityID(); }
  // Returns the view that contains this one, or nullptr.
  EntityView* Parent() const { return parent.Get(); }

  // One of ViewLayers.
  int Layer = 0;
  Ref<EntityViewInitializationStrategy> initStrategy;

  void AddDataObserver(DirtyBehaviour& observer) { dataObserver.AddNotifier(observer); }
  void RemoveDataObserver(DirtyBehaviour& observer) { dataObserver.RemoveNotifier(observer); }
  // The view's observers are also updated when these entities change, until the view is despawned.
  void ObserveEntity(EntityComponent* entity) { dataObserver.ObserveEntity(entity); }
  void ObserveParentAndChildren(EntityComponent& entity) { dataObserver.ObserveParentAndChildren(entity); }

  RECORD(EntityView);

 protected:
  void onDespawn() override;
  // Removes the view from the view manager.
  void unregister();

 private:
  friend class ContainerView;
  friend class ViewManager;

  EntityComponent* data = nullptr;
  DataCompositionPtr keptData;  // keeps `data` alive, since a view may outlive the entity tree
  Ref<EntityView> parent;
  EntitiesObserver dataObserver;
  std::vector<std::pair<EntityID, int>> registrations;  // ids and layers in the view manager
  bool observersAttached = false;
};

// Picks the entity for a view that is part of a scene or template. Belongs on the view's object.
class EntityViewDataProvider : public Component {
 public:
  // Returns nullptr if the match has no such entity.
  virtual EntityComponent* ProvideData(const EntityInitializationContext& context) = 0;
};

// Picks the entity of `context`, or else the playmat.
class PlaymatViewDataProvider final : public EntityViewDataProvider {
 public:
  EntityComponent* ProvideData(const EntityInitializationContext& context) override;
  RECORD(PlaymatViewDataProvider);
};

// Binds `views` to their entities. Needed for what appears in the middle of a match, such as a prompt.
class EntityViewInitializer final : public Component {
 public:
  std::vector<Ref<EntityView>> views;

  // Binds the views. Does nothing while no match is loaded.
  void Init();

  RECORD(EntityViewInitializer);
};

}  // namespace client::ui
