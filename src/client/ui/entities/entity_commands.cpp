/*
 * Applies each message to the match's tree in one go: the commands never wait, so a tree change
 * and its reports to the UpdateManager happen in the same step. Messages about unknown entities
 * are mostly tolerated, while a failed Add() or Introduce() throws out of the command.
 */
#include "client/ui/entities/entity_commands.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/ui/entities/entities.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"

namespace client::ui {
namespace {

Entities& matchTree() { return EntitiesProvider::Find().Entities(); }

}  // namespace

Steps<Wait> MirrelEntityAddedCommand::execute() {
  UpdateManager::Report(matchTree().Add(entityID, owningPlayerID, parentEntityID).Parent());
  co_return;
}

Steps<Wait> MirrelEntityIntroducedCommand::execute() {
  if (!attributes) throw std::invalid_argument("Entity " + entityID.ToString() + " introduced without attributes");
  UpdateManager::Report(&matchTree().Introduce(entityID, entityName, *attributes));
  co_return;
}

Steps<Wait> MirrelEntityMovedCommand::execute() {
  EntityComponent* entity = matchTree().Find(entityID);
  EntityComponent* destination = matchTree().Find(destinationID);
  if (!entity || !destination) co_return;
  UpdateManager::Report(destination);
  // The old parent must be reported before AddChild(), which overwrites the pointer to it.
  UpdateManager::Report(entity->Parent());
  destination->AddChild(*entity, positionInParent);
}

std::string MirrelEntityMovedCommand::ToString() const {
  return fmt::format("[EntityMovedCommand {} , destination={}, PositionInParent={}]", entityID.ToString(),
                     destinationID.ToString(), positionInParent);
}

Steps<Wait> MirrelEntityDestroyedCommand::execute() {
  const EntityComponent* entity = matchTree().Find(entityID);
  if (!entity) co_return;
  // Read before Remove(), which clears the entity's parent.
  UpdateManager::Report(entity->Parent());
  matchTree().Remove(entityID);

  const auto* views = Finder::TryFind<ViewManager>();
  auto* unit = views ? dynamic_cast<UnitView*>(views->Find(entityID)) : nullptr;
  // Only a view that is a UnitView and has a holder is despawned here. The holder is fetched
  // first, because it must lay out its views again after this one has left it.
  if (ContainerView* holder = unit ? unit->Holder() : nullptr) {
    unit->UnparentAndDespawn();
    holder->LayoutViews();
  }
}

Steps<Wait> MirrelAttributeModifiedCommand::execute() {
  if (!attribute) co_return;
  matchTree().ModifyAttribute(entityID, *attribute);
  UpdateManager::Report(matchTree().Find(entityID));
}

}  // namespace client::ui
