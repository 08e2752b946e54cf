#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Messages about the entities of a match: the whole tree, and each change to it.
namespace foundation {

class IAttribute;
class ReadOnlyAttributes;

struct SerializedEntity {
  EntityID entityID;
  EntityID parentID;
  AccountID owningPlayerID;
  std::string entityName;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  std::vector<SerializedEntity> children;

  // Returns whether this record includes the entity's attributes. If it doesn't, the receiver doesn't know them until
  // it gets an EntityIntroduced.
  bool Introduced() const { return attributes != nullptr; }

  std::string ToString() const;
  RECORD(SerializedEntity);
};

struct SerializedGameState : GameMessage {
  SerializedEntity entities;  // the root, with all of its descendants
  std::vector<AccountID> playerAccounts;
  OrderedMap<std::string, std::string> gameOptions;

  DESCRIBED(SerializedGameState);
};

struct EntityAdded : GameMessage {
  EntityID entityID;
  AccountID owningPlayerID;
  EntityID parentEntityID;

  std::string ToString() const override;
  DESCRIBED(EntityAdded);
};

// Tells the receiver the name and the attributes of an entity.
struct EntityIntroduced : GameMessage {
  std::shared_ptr<ReadOnlyAttributes> attributeMap;
  EntityID entityID;
  std::string entityName;

  std::string ToString() const override;
  DESCRIBED(EntityIntroduced);
};

struct EntityMoved : GameMessage {
  EntityID entityID;
  EntityID destinationID;    // its new parent
  int positionInParent = 0;  // its place among the new parent's children after the move
  int animDuration = 0;

  std::string ToString() const override;
  DESCRIBED(EntityMoved);
};

struct EntityDestroyed : GameMessage {
  EntityID entityID;

  std::string ToString() const override;
  DESCRIBED(EntityDestroyed);
};

struct AttributeModified : GameMessage {
  EntityID entityID;
  std::shared_ptr<IAttribute> attribute;

  std::string ToString() const override;
  DESCRIBED(AttributeModified);
};

struct AttributesReset : GameMessage {
  EntityID entityID;

  std::string ToString() const override;
  DESCRIBED(AttributesReset);
};

struct ActivePlayerSet : GameMessage {
  AccountID accountID;

  DESCRIBED(ActivePlayerSet);
};

// The order of the entity's children has changed.
struct Shuffled : GameMessage {
  EntityID entityID;

  DESCRIBED(Shuffled);
};

}  // namespace foundation
