#pragma once

#include "client/match/match.h"
#include "foundation/json/value.h"

namespace client::match {

// Sends the player's answers to the rules. The host of the match implements it.
class IAnswerWriter {
 public:
  virtual ~IAnswerWriter() = default;

  // `message` is a message object, or a map with the same fields. If the rules run in this program, they continue the
  // match before this function returns. The messages that they send meanwhile are put into a queue, and handled later.
  virtual void WriteAnswer(Value message) = 0;
};

}  // namespace client::match
