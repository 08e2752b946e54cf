#pragma once

#include <vector>

#include "client/ui/views/update_manager.h"

namespace client::ui {

class EntityComponent;

// Between the entities that a view depends on and the components that draw them: when one of the first is reported as
// changed, it updates all of the second.
class EntitiesObserver final : public IAmDirty {
 public:
  // Also has everything drawn in the next drain. None is passed over.
  void ObserveEntity(EntityComponent* entity);
  void UnobserveEntity(EntityComponent* entity);
  // The parent, and whichever children it has at the time.
  void ObserveParentAndChildren(EntityComponent& parent);
  // Observes nothing any more. The notifiers stay: they belong to the view, not to what it shows.
  void Reset();

  void AddNotifier(DirtyBehaviour& notifier);
  void RemoveNotifier(DirtyBehaviour& notifier);

  void DirtyUpdate() override;

 private:
  using List = std::vector<EntityComponent*>;
  void refresh();

  List entities;
  List parents;
  List registered;  // these two and the parents' children
  std::vector<Ref<DirtyBehaviour>> notifiers;
};

}  // namespace client::ui
