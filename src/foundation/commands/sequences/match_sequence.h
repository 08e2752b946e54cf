#pragma once

#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "foundation/attributes/attributes.h"
#include "foundation/messages/message.h"

namespace foundation {

class SequenceElement;

// The messages that a match has sent in one step of its rules, and nested sequences, in their order.
struct MatchSequence {
  SequenceID sequenceID;
  std::string name;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  std::vector<SequenceElement> elements;
};

// Either a complete sequence or a single message.
class SequenceElement {
 public:
  SequenceElement(MatchSequence sequence) : content(std::move(sequence)) {}
  SequenceElement(std::shared_ptr<IGameMessage> message) : content(std::move(message)) {}

  bool IsSequence() const { return content.index() == 0; }
  // Each of these functions throws std::bad_variant_access if the element is of the other kind.
  const MatchSequence& AsSequence() const { return std::get<0>(content); }
  const std::shared_ptr<IGameMessage>& AsMessage() const { return std::get<1>(content); }

 private:
  std::variant<MatchSequence, std::shared_ptr<IGameMessage>> content;
};

}  // namespace foundation
