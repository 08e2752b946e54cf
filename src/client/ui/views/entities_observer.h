#pragma once

#include <vector>

#include "client/ui/views/update_manager.h"

namespace client::ui {

class EntityComponent;

// Updates the components that draw a view whenever one of the entities that the view depends on is reported as changed.
class EntitiesObserver final : public IAmDirty {
 public:
  // Starts to observe an entity. In the next UpdateManager::Drain(), the notifiers (the components that draw the view)
  // are updated even if the entity hasn't changed. Does nothing for nullptr.
  void ObserveEntity(EntityComponent* entity);
  void UnobserveEntity(EntityComponent* entity);
  // Observes `parent` and its children, also those that are added later.
  void ObserveParentAndChildren(EntityComponent& parent);
  // Stops observing all entities. The notifiers stay, because they draw the view, whatever entity it shows.
  void Reset();

  void AddNotifier(DirtyBehaviour& notifier);
  void RemoveNotifier(DirtyBehaviour& notifier);

  void DirtyUpdate() override;

 private:
  using List = std::vector<EntityComponent*>;
  void refresh();

  List entities;
  List parents;
  List registered;  // `entities`, `parents` and the parents' children
  std::vector<Ref<DirtyBehaviour>> notifiers;
};

}  // namespace client::ui
