#pragma once

#include "client/match/pump/message_queue.h"

namespace client::match {

// The gate of the message stream. Nothing can be played before there is a state to play it on, so it stays closed
// until the first state comes wrapped in a SequenceMessage, and is open from then on.
class Velorin {
 public:
  // What doesn't pass is logged as an error, and lost.
  bool Passes(const GameMessagePtr& message);

 private:
  bool initialized = false;
};

}  // namespace client::match
