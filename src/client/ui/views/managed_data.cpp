/*
 * Registers models for the changes of their entity, and lets a provider replace its data and
 * announce that to its listeners.
 */
#include "client/ui/views/managed_data.h"

#include "client/ui/entities/entity_component.h"
#include "foundation/json/json.h"

namespace client::ui {

ManagedEntityDataComponent::ManagedEntityDataComponent(EntityComponent& entity)
    : data(entity), keptData(entity.Composition()) {
  UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, entity);
  UpdateManager::Get().MarkDirty(*this);
}

void ManagedEntityDataComponent::Uninitialize() {
  if (auto* updates = Finder::TryFind<UpdateManager>()) updates->DontUpdateMeWhenThisIsDirty(*this, data);
}

void ManagedDataProvider::SetData(DataCompositionPtr composition) {
  if (composition == data) return;
  data = std::move(composition);
  // Raised after the assignment, because ManagedDataObserver reads Data() again in its listener.
  // Setting the same composition raises nothing.
  OnRepublish.Raise();
}

DESCRIBE_RECORD(ManagedDataProvider, void)

}  // namespace client::ui
