/*
 * Describes the messages about match queues for serialization. What the server reports derives
 * from NetworkMessageEvent, while the two requests are plain objects and are described as messages
 * without a base.
 */
#include "framework/online/service/queues.h"

#include "foundation/json/json.h"

namespace framework::online {

DESCRIBE_RECORD(QueueInformation, void, MEMBER(name, "name"), MEMBER(options, "options"))
DESCRIBE(QueueList, NetworkMessageEvent, MEMBER(queues, "queues"))
DESCRIBE(SpecificQueueLeft, NetworkMessageEvent, MEMBER(queueName, "queueName"))
DESCRIBE(MatchQueuePlayerEntered, NetworkMessageEvent, MEMBER(accountID, "accountID"))
DESCRIBE_AS(ClassKind::Message, GetQueuesAccountIsIn, void)
DESCRIBE_AS(ClassKind::Message, LeaveSpecificQueue, void, MEMBER(queueName, "queueName"))

}  // namespace framework::online
