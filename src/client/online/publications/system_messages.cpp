/*
 * Names the JSON members of the three message types, which the JSON code needs to read them from
 * received documents.
 */
#include "client/online/publications/system_messages.h"

#include "foundation/json/json.h"

namespace client::online {

DESCRIBE(SystemMessage, NetworkMessageEvent, MEMBER(Message, "message"))
DESCRIBE(SystemMessageULB, NetworkMessageEvent, MEMBER(Message, "message"))
DESCRIBE_RECORD(MessageOfTheDay, void, MEMBER(MessageMap, "MessageMap"), MEMBER(Urgency, "Urgency"),
                MEMBER(Date, "Date"))

}  // namespace client::online
