/*
 * Pairs the fields of the three sequence messages with name strings, and builds the short texts
 * that identify a message by its sequence.
 */
#include "foundation/messages/sequence_messages.h"

#include <fmt/format.h>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE(SequenceMessage, NetworkMessageEvent,
         MEMBER(sequenceID, "sequenceID"),
         MEMBER(msg, "msg"))
DESCRIBE(StartSequence, GameMessage,
         MEMBER(sequenceID, "sequenceID"),
         MEMBER(name, "name"),
         MEMBER(attributes, "attributes"))
DESCRIBE(StopSequence, GameMessage,
         MEMBER(sequenceID, "sequenceID"),
         MEMBER(name, "name"))
// clang-format on

std::string SequenceMessage::ToString() const {
  // `msg` is handed over as a pointer and not dereferenced here, because a default-constructed
  // message has none.
  return fmt::format("Sequence {}: {}", sequenceID.ToString(), TextOf(msg));
}

std::string StartSequence::ToString() const {
  // The attributes are left out, so two starts that differ only in them give the same text.
  return fmt::format("StartSequence({}, {})", name, sequenceID.ToString());
}

std::string StopSequence::ToString() const { return fmt::format("StopSequence({}, {})", name, sequenceID.ToString()); }

}  // namespace foundation
