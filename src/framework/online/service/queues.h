#pragma once

#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"

// The queues for a match in which the game server has the user.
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

// Somebody waits in one of the user's queues. Nothing follows from it: a MatchFound tells when there are enough.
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
