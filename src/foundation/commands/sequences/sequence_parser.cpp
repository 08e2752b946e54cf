/*
 * Turns a flat stream of messages into a tree of sequences. The open sequences form a stack: a
 * start message pushes one, a stop message pops it, and add() puts each plain message or finished
 * sequence into the innermost one, or into the queue if none is open. So an outermost sequence can
 * be dequeued only after its stop message.
 */
#include "foundation/commands/sequences/sequence_parser.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/util/text.h"
#include "runtime/log.h"

namespace foundation {
namespace {

// Sequences are played and destroyed by recursion, and a peer could nest them so deeply that the stack overflows.
constexpr std::size_t deepestSequence = 100;

}  // namespace

ErrorInfo SequenceParser::Enqueue(const SequenceMessage& message) {
  const SequenceID id = message.sequenceID;
  const SequenceID current = open.empty() ? SequenceID() : open.back().sequenceID;

  if (auto stop = std::dynamic_pointer_cast<StopSequence>(message.msg)) {
    if (open.empty()) {
      return refuse(fmt::format("StopSequence for {}:{} received but no sequences in progress.", stop->name,
                                stop->sequenceID.ToString()));
    }
    if (stop->sequenceID != current) {
      return refuse(fmt::format("Unexpected StopSequence: {} {} sequenceID: {}", message.ToString(), stop->ToString(),
                                id.ToString()));
    }
    // The sequence must leave the stack before add() runs, because add() takes the top of the
    // stack as the parent.
    MatchSequence ended = std::move(open.back());
    open.pop_back();
    if (logging) LogInfo("Ending Sequence: " + ended.name);
    add(std::move(ended));
    return ErrorInfo::NONE;
  }

  if (auto start = std::dynamic_pointer_cast<StartSequence>(message.msg)) {
    // With 100 sequences open, the next start is refused and the stack stays as it is.
    if (open.size() == deepestSequence) return refuse("Sequences are nested too deeply: " + start->name);
    if (logging) LogInfo("Starting Sequence: " + start->name);
    open.push_back({start->sequenceID, start->name, start->attributes, {}});
    return ErrorInfo::NONE;
  }

  // A message without an ID, or with an all-zero one, belongs wherever the stream currently is.
  // With no open sequence, current is none, so a message with a real ID is refused.
  if (id && id != current) {
    return refuse(
        fmt::format("SequenceMessage {} received before StartSequence: {}", TextOf(message.msg), id.ToString()));
  }
  add(message.msg);
  return ErrorInfo::NONE;
}

SequenceElement SequenceParser::Dequeue() {
  if (queue.empty()) throw std::out_of_range("No sequence is waiting");
  SequenceElement element = std::move(queue.front());
  queue.pop_front();
  return element;
}

ErrorInfo SequenceParser::refuse(std::string reason) {
  ErrorInfo error(MatchErrors::SEQUENCE_COULD_NOT_BE_PARSED, std::make_exception_ptr(std::runtime_error(reason)));
  LogWarning(error.ToString());
  return error;
}

void SequenceParser::add(SequenceElement element) {
  if (open.empty()) {
    queue.push_back(std::move(element));
  } else {
    open.back().elements.push_back(std::move(element));
  }
}

}  // namespace foundation
