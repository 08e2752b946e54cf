/*
 * Names the fields of the effects for JSON, and makes the text of the message that carries them.
 * Some names differ from the members, such as "source" for `playerID` and "location" for
 * `locationID`, so go by the quoted ones when matching data.
 */
#include "foundation/messages/effects.h"

#include <fmt/format.h>

#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE_AS(ClassKind::Message, EffectMessage, void,
            MEMBER(gameID, "gameID"))
DESCRIBE(EffectPlayed, GameMessage,
         MEMBER(effectMessage, "effectMessage"))
DESCRIBE(CameraTransitionEffect, EffectMessage,
         MEMBER(playerID, "source"),
         MEMBER(cameraID, "cameraID"),
         MEMBER(delayAfter, "delayAfter"))
DESCRIBE(AIDelayEffect, EffectMessage,
         MEMBER(delayMagnitude, "delayMagnitude"))
DESCRIBE(FXUnitMessage, EffectMessage,
         MEMBER(locationID, "location"),
         MEMBER(fx, "fx"))
DESCRIBE(PlayFXUnit, FXUnitMessage,
         MEMBER(text, "text"),
         MEMBER(shouldBlock, "shouldBlock"),
         MEMBER(persist, "persist"))
DESCRIBE(DespawnFXUnit, FXUnitMessage)
// clang-format on

std::string EffectPlayed::ToString() const {
  // TextOf() gets the pointer as it is, so an EffectPlayed without an effect reaches it too.
  return fmt::format("[EffectPlayed] EffectMessage: {}", TextOf(effectMessage));
}

}  // namespace foundation
