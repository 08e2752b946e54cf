#pragma once

#include <string>

#include "client/core/core.h"
#include "foundation/messages/effects.h"

namespace client::core {

// What a server's computer player has to tell developers.
struct AIInfoMessage : EffectMessage {
  std::string Message;

  DESCRIBED(AIInfoMessage);
};

}  // namespace client::core
