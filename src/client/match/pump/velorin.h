#pragma once

#include "client/match/pump/message_queue.h"

namespace client::match {

// Decides which messages of a match may be played. Nothing can be played before the first state of the match. So until
// it arrives in a SequenceMessage, only the start of the sequence that contains it is let through.
class Velorin {
 public:
  // Returns whether the message may be played. If not, it is lost, and an error is logged.
  bool Passes(const GameMessagePtr& message);

 private:
  bool initialized = false;
};

}  // namespace client::match
