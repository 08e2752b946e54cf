#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/ui/ui.h"
#include "foundation/commands/command.h"
#include "foundation/messages/match_state.h"

// Commands that carry out the rules' messages about entities. In its first step, each changes the tree of the
// EntitiesProvider and reports the entities that look different to the update manager. Views are moved by other
// commands: see MirrelMoveCommand.

namespace client::ui {

class EntityCommand : public Command {};

class MirrelEntityAddedCommand final : public EntityCommand {
 public:
  explicit MirrelEntityAddedCommand(const EntityAdded& message)
      : entityID(message.entityID), parentEntityID(message.parentEntityID), owningPlayerID(message.owningPlayerID) {}

  const EntityID entityID;
  const EntityID parentEntityID;
  const AccountID owningPlayerID;

 private:
  Steps<Wait> execute() override;
};

class MirrelEntityIntroducedCommand final : public EntityCommand {
 public:
  explicit MirrelEntityIntroducedCommand(const EntityIntroduced& message)
      : entityID(message.entityID), entityName(message.entityName), attributes(message.attributeMap) {}

  const EntityID entityID;
  const std::string entityName;
  const std::shared_ptr<const ReadOnlyAttributes> attributes;

 private:
  Steps<Wait> execute() override;
};

// Moves the entity in the tree. Does nothing if the entity or its destination is unknown.
class MirrelEntityMovedCommand final : public EntityCommand {
 public:
  MirrelEntityMovedCommand(EntityID entityID, EntityID destinationID, int positionInParent)
      : entityID(entityID), destinationID(destinationID), positionInParent(positionInParent) {}
  explicit MirrelEntityMovedCommand(const EntityMoved& message)
      : MirrelEntityMovedCommand(message.entityID, message.destinationID, message.positionInParent) {}

  std::string ToString() const override;

  const EntityID entityID;
  const EntityID destinationID;
  const int positionInParent;

 private:
  Steps<Wait> execute() override;
};

// Removes the entity from the tree. If the entity's view is in a container, also despawns the view.
class MirrelEntityDestroyedCommand final : public EntityCommand {
 public:
  explicit MirrelEntityDestroyedCommand(const EntityDestroyed& message) : entityID(message.entityID) {}

  const EntityID entityID;

 private:
  Steps<Wait> execute() override;
};

class MirrelAttributeModifiedCommand : public EntityCommand {
 public:
  MirrelAttributeModifiedCommand(EntityID entityID, std::shared_ptr<const IAttribute> attribute)
      : entityID(entityID), attribute(std::move(attribute)) {}
  explicit MirrelAttributeModifiedCommand(const AttributeModified& message)
      : MirrelAttributeModifiedCommand(message.entityID, message.attribute) {}

  const EntityID entityID;
  const std::shared_ptr<const IAttribute> attribute;

 protected:
  Steps<Wait> execute() override;
};

}  // namespace client::ui
