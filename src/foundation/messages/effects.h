#pragma once

#include <memory>
#include <string>

#include "foundation/messages/message.h"

// Effects are shown and change nothing in the match.
namespace foundation {

class LocalizableTextVariables;

// The base of all effects.
struct EffectMessage : Object, IGameMessage {
  GameID gameID;

  GameID Game() const override { return gameID; }
  DESCRIBED(EffectMessage);
};

// Carries an effect to the clients.
struct EffectPlayed : GameMessage {
  std::shared_ptr<EffectMessage> effectMessage;

  std::string ToString() const override;
  DESCRIBED(EffectPlayed);
};

struct CameraTransitionEffect : EffectMessage {
  AccountID playerID;    // whose camera moves; everybody's when there is none
  std::string cameraID;  // the named position to move to
  float delayAfter = 0.5;

  DESCRIBED(CameraTransitionEffect);
};

struct AIDelayEffect : EffectMessage {
  float delayMagnitude = 0;

  DESCRIBED(AIDelayEffect);
};

// An effect that stands at a place of the board.
struct FXUnitMessage : EffectMessage {
  EntityID locationID;
  std::string fx;

  DESCRIBED(FXUnitMessage);
};

struct PlayFXUnit : FXUnitMessage {
  std::shared_ptr<LocalizableTextVariables> text;
  bool shouldBlock = false;  // the presentation waits for the effect
  bool persist = false;      // the effect stays when it has played

  DESCRIBED(PlayFXUnit);
};

struct DespawnFXUnit : FXUnitMessage {
  DESCRIBED(DespawnFXUnit);
};

}  // namespace foundation
