/*
 * Ties the members of the match messages to the names they have when serialized, and builds the
 * texts of those that declare a ToString() here. SerializedEntity is a record rather than a
 * message and nests itself through `children`, so the one `entities` member of a
 * SerializedGameState carries a whole tree. The messages for single changes refer to entities by
 * ID instead. The header only forward-declares the attribute classes, so code that calls their
 * methods belongs here, where attributes.h is included.
 */
#include "foundation/messages/match_state.h"

#include <fmt/format.h>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(SerializedEntity, void,
                MEMBER(entityID, "entityID"),
                MEMBER(parentID, "parentID"),
                MEMBER(owningPlayerID, "owningPlayerID"),
                MEMBER(entityName, "entityName"),
                MEMBER(attributes, "attributes"),
                MEMBER(children, "children"))
DESCRIBE(SerializedGameState, GameMessage,
         MEMBER(entities, "entities"),
         MEMBER(playerAccounts, "playerAccounts"),
         MEMBER(gameOptions, "gameOptions"))
DESCRIBE(EntityAdded, GameMessage,
         MEMBER(entityID, "entityID"),
         MEMBER(owningPlayerID, "owningPlayerID"),
         MEMBER(parentEntityID, "parentEntityID"))
DESCRIBE(EntityIntroduced, GameMessage,
         MEMBER(attributeMap, "attributeMap"),
         MEMBER(entityID, "entityID"),
         MEMBER(entityName, "entityName"))
DESCRIBE(EntityMoved, GameMessage,
         MEMBER(entityID, "entityID"),
         MEMBER(destinationID, "destinationID"),
         MEMBER(positionInParent, "positionInParent"),
         MEMBER(animDuration, "animDuration"))
DESCRIBE(EntityDestroyed, GameMessage,
         MEMBER(entityID, "entityID"))
DESCRIBE(AttributeModified, GameMessage,
         MEMBER(entityID, "entityID"),
         MEMBER(attribute, "attribute"))
DESCRIBE(AttributesReset, GameMessage,
         MEMBER(entityID, "entityID"))
DESCRIBE(ActivePlayerSet, GameMessage,
         MEMBER(accountID, "accountID"))
DESCRIBE(Shuffled, GameMessage,
         MEMBER(entityID, "entityID"))
// clang-format on

std::string SerializedEntity::ToString() const {
  // Leaves out the children, so the text of a root stands for that entity alone and not for its
  // tree.
  return fmt::format("SerializedEntity ({}, {})", entityName, entityID.ToString());
}

std::string EntityAdded::ToString() const {
  return fmt::format("[EntityAdded] EntityID: {}, OwningPlayerID: {}, ParentEntityID: {}", entityID.ToString(),
                     owningPlayerID.ToString(), parentEntityID.ToString());
}

std::string EntityIntroduced::ToString() const {
  return fmt::format("[EntityIntroduced] EntityID: {}, EntityName: {}", entityID.ToString(), entityName);
}

// The position and the duration are left out. Two moves of an entity within the same parent
// therefore give the same text, even if they end at different places.
std::string EntityMoved::ToString() const {
  return fmt::format("[EntityMoved] EntityID: {}, DestinationID: {}", entityID.ToString(), destinationID.ToString());
}

std::string EntityDestroyed::ToString() const {
  return fmt::format("[EntityDestroyed] EntityID: {}", entityID.ToString());
}

std::string AttributeModified::ToString() const {
  // `attribute` may be null, so both uses check it. The text then ends with "Attribute: , Value: "
  // instead of failing. fmt::to_string makes a std::string of the name, to which the empty literal
  // of the other branch converts.
  return fmt::format("[AttributeModified] EntityID: {}, Attribute: {}, Value: {}", entityID.ToString(),
                     attribute ? fmt::to_string(attribute->Name()) : "", attribute ? attribute->ValueAsString() : "");
}

std::string AttributesReset::ToString() const {
  return fmt::format("[AttributesReset] EntityID: {}", entityID.ToString());
}

}  // namespace foundation
