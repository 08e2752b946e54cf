#pragma once

#include <string>

#include "client/match/match.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"

// What whoever runs the rules may ask of the screen beside the game's own effects. This game's rules never do; a game
// service may.

namespace client::match {

struct AnimationDelayEffect : EffectMessage {
  int duration = 0;  // in seconds

  DESCRIBED(AnimationDelayEffect);
};

// What a computer player has thought, as text for a file.
struct AIDetailLoggingMessage : EffectMessage {
  std::string message;

  DESCRIBED(AIDetailLoggingMessage);
};

// Has the prompt line be silent, or speak again.
struct SetPrompt : ClientAction {
  bool enabled = true;

  DESCRIBED(SetPrompt);
};

void RegisterStageDirections();

}  // namespace client::match
