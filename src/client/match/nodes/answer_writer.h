#pragma once

#include "client/match/match.h"
#include "foundation/json/value.h"

namespace client::match {

// The way of an answer to whoever runs the rules: the host of the match.
class IAnswerWriter {
 public:
  virtual ~IAnswerWriter() = default;

  // Takes a message, or a map in the shape of one. Local rules run on inside this call; what they tell is only queued.
  virtual void WriteAnswer(Value message) = 0;
};

}  // namespace client::match
