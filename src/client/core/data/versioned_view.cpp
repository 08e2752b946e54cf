#include "client/core/data/versioned_view.h"

#include "client/core/data/data_composition.h"

namespace client::core {

void VersionedViewBase::follow(const IVersionedModel* model, std::shared_ptr<const void> owner) {
  const auto* component = dynamic_cast<const Destroyable*>(model);
  const auto* facet = dynamic_cast<const DataComponent*>(model);
  versioned = model;
  drawnVersion.reset();
  modelComponent = component;
  modelIsComponent = component;
  modelOwner = facet && facet->Attached() ? facet->Composition() : std::move(owner);
  modelChanged();
}

void VersionedViewBase::onStart() {
  hasStarted = true;
  start();
}

void VersionedViewBase::onEnable() {
  if (hasStarted) look();
  whenEnabled();
}

void VersionedViewBase::onUpdate() {
  look();
  update();
}

void VersionedViewBase::look() {
  if (!hasModel()) return;
  const std::uint64_t version = currentModelVersion();
  if (std::exchange(drawnVersion, version) != version) dirtyUpdate();
}

}  // namespace client::core
