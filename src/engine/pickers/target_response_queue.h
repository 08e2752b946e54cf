#pragma once

#include <deque>
#include <memory>

#include "engine/engine.h"
#include "foundation/messages/selection_answers.h"

namespace engine {

// What a player chose in the steps of an ability, one after the other. The ability finds the queue as the target of its
// context and takes from it, in the order of what it asked for:
//
//   auto& chosen = context.GetTarget<TargetResponseQueue>();
//   const auto clearings = chosen.Dequeue<EntityListTargetResponse>();
class TargetResponseQueue {
 public:
  explicit TargetResponseQueue(const TargetResponses& responses) : queue(responses.begin(), responses.end()) {}

  bool HasNext() const { return !queue.empty(); }

  // Takes the next one. None when it is of another kind, in which case it is gone as well, and when there is none left.
  template <class R>
  std::shared_ptr<R> Dequeue() {
    const auto next = Peek<R>();
    if (HasNext()) queue.pop_front();
    return next;
  }
  // The same without taking it.
  template <class R>
  std::shared_ptr<R> Peek() const {
    return HasNext() ? std::dynamic_pointer_cast<R>(queue.front()) : nullptr;
  }

 private:
  std::deque<std::shared_ptr<TargetResponse>> queue;
};

}  // namespace engine
