#pragma once

#include <string>

#include "client/core/core.h"
#include "foundation/messages/effects.h"

namespace client::core {

// A message from a server's computer player to developers, which is written to the log.
struct AIInfoMessage : EffectMessage {
  std::string Message;

  DESCRIBED(AIInfoMessage);
};

}  // namespace client::core
