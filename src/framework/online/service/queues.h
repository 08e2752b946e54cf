#pragma once

#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"

// The game server's queues in which the user waits for a match.
namespace framework::online {

struct QueueInformation {
  std::string name;
  OrderedMap<std::string, std::string> options;

  RECORD(QueueInformation);
};

struct QueueList final : NetworkMessageEvent {
  std::vector<QueueInformation> queues;

  DESCRIBED(QueueList);
};

struct SpecificQueueLeft final : NetworkMessageEvent {
  std::string queueName;

  DESCRIBED(SpecificQueueLeft);
};

// A player has entered one of the user's queues. The client ignores this, because a MatchFound comes when there are
// enough players.
struct MatchQueuePlayerEntered final : NetworkMessageEvent {
  AccountID accountID;

  DESCRIBED(MatchQueuePlayerEntered);
};

struct GetQueuesAccountIsIn final : Object {
  DESCRIBED(GetQueuesAccountIsIn);
};

struct LeaveSpecificQueue final : Object {
  std::string queueName;

  LeaveSpecificQueue() = default;
  explicit LeaveSpecificQueue(std::string queueName) : queueName(std::move(queueName)) {}
  DESCRIBED(LeaveSpecificQueue);
};

}  // namespace framework::online
