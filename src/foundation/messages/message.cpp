/*
 * Describes the base classes of messages. TextOf() cross-casts from IGameMessage to Object, and
 * throws std::bad_cast for a class without that base.
 */
#include "foundation/messages/message.h"

#include "foundation/json/json.h"

namespace foundation {

DESCRIBE_AS(ClassKind::Message, NetworkMessageEvent, void)
DESCRIBE(GameMessage, NetworkMessageEvent, MEMBER(gameID, "gameID"))

std::string TextOf(const IGameMessage& message) { return dynamic_cast<const Object&>(message).ToString(); }

}  // namespace foundation
