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
  // Whose camera moves; if empty, everybody's. For the guide's own camera positions, this only replaces "{0}" in
  // `cameraID` by the player's seat number, and everybody's camera moves.
  AccountID playerID;
  std::string cameraID;  // the position to move to, or a camera shot
  float delayAfter = 0.5;

  DESCRIBED(CameraTransitionEffect);
};

struct AIDelayEffect : EffectMessage {
  float delayMagnitude = 0;

  DESCRIBED(AIDelayEffect);
};

// An effect that is shown at an entity.
struct FXUnitMessage : EffectMessage {
  EntityID locationID;
  std::string fx;

  DESCRIBED(FXUnitMessage);
};

struct PlayFXUnit : FXUnitMessage {
  std::shared_ptr<LocalizableTextVariables> text;
  // These fields ask the client to wait for the effect, and to keep it after it has played. This client ignores both.
  bool shouldBlock = false;
  bool persist = false;

  DESCRIBED(PlayFXUnit);
};

struct DespawnFXUnit : FXUnitMessage {
  DESCRIBED(DespawnFXUnit);
};

}  // namespace foundation
