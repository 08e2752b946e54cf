#pragma once

#include <deque>
#include <string>
#include <vector>

#include "foundation/commands/error_info.h"
#include "foundation/commands/sequences/match_sequence.h"
#include "foundation/messages/sequence_messages.h"

namespace foundation {

// Folds the messages of a match into sequences. What stands outside of any sequence, and each outermost sequence that
// has ended, waits to be taken.
class SequenceParser {
 public:
  explicit SequenceParser(bool logging = false) : logging(logging) {}

  // Takes the next message. One that fits in nowhere is logged and dropped, and the answer says why: a sequence must be
  // the innermost open one to get a message or to end.
  ErrorInfo Enqueue(const SequenceMessage& message);

  // Whether one has started that hasn't ended.
  bool InSequence() const { return !open.empty(); }
  // How many elements wait.
  std::size_t Count() const { return queue.size(); }
  // The element that has waited longest. Throws std::out_of_range when there is none.
  SequenceElement Dequeue();

 private:
  ErrorInfo refuse(std::string reason);
  void add(SequenceElement element);

  bool logging;
  std::deque<SequenceElement> queue;
  std::vector<MatchSequence> open;  // the innermost last
};

}  // namespace foundation
