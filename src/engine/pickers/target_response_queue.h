#pragma once

#include <deque>
#include <memory>

#include "engine/engine.h"
#include "foundation/messages/selection_answers.h"

namespace engine {

// What a player has chosen for an ability: one response for each thing that the ability asked for. The ability gets
// this queue as the target of its context, and takes the responses out of it one by one:
//
//   auto& chosen = context.GetTarget<TargetResponseQueue>();
//   const auto clearings = chosen.Dequeue<EntityListTargetResponse>();
class TargetResponseQueue {
 public:
  explicit TargetResponseQueue(const TargetResponses& responses) : queue(responses.begin(), responses.end()) {}

  bool HasNext() const { return !queue.empty(); }

  // Removes the next choice and returns it. Returns nullptr if the queue is empty. If the choice isn't an R, it is
  // removed, too, but nullptr is returned.
  template <class R>
  std::shared_ptr<R> Dequeue() {
    const auto next = Peek<R>();
    if (HasNext()) queue.pop_front();
    return next;
  }
  // Like Dequeue(), but leaves the choice in the queue.
  template <class R>
  std::shared_ptr<R> Peek() const {
    return HasNext() ? std::dynamic_pointer_cast<R>(queue.front()) : nullptr;
  }

 private:
  std::deque<std::shared_ptr<TargetResponse>> queue;
};

}  // namespace engine
