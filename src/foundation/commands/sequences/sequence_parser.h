#pragma once

#include <deque>
#include <string>
#include <vector>

#include "foundation/commands/error_info.h"
#include "foundation/commands/sequences/match_sequence.h"
#include "foundation/messages/sequence_messages.h"

namespace foundation {

// Groups the messages of a match into sequences. Messages outside of any sequence, and outermost sequences that have
// ended, wait in a queue.
class SequenceParser {
 public:
  explicit SequenceParser(bool logging = false) : logging(logging) {}

  // Takes the next message. Only the innermost open sequence can get messages or end. If a message is for another
  // sequence, or starts one that is nested too deeply, it is logged and dropped, and the returned error says why.
  ErrorInfo Enqueue(const SequenceMessage& message);

  // Returns whether a sequence has started and not yet ended.
  bool InSequence() const { return !open.empty(); }
  // Returns the number of elements in the queue.
  std::size_t Count() const { return queue.size(); }
  // Removes and returns the oldest element of the queue. Throws std::out_of_range if there is none.
  SequenceElement Dequeue();

 private:
  ErrorInfo refuse(std::string reason);
  void add(SequenceElement element);

  bool logging;
  std::deque<SequenceElement> queue;
  std::vector<MatchSequence> open;  // the innermost last
};

}  // namespace foundation
