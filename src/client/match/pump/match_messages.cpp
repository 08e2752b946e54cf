/*
 * Ties the fields of the match messages to the keys under which they are read and written, and
 * registers the message classes. The quoted keys are the format shared with the game service, so a
 * field can be renamed freely, but a key can't without the other side following. Some already
 * differ: `clock` is "pauseClock", `forced` is "forcePause", and `key` in a logged message is
 * "id". The second argument names the base class; messages that derive directly from Object have
 * void there and state their ClassKind instead.
 */
#include "client/match/pump/match_messages.h"

#include "foundation/json/json.h"

namespace client::match {

// clang-format off
DESCRIBE(GameEnded, GameMessage,
         MEMBER(winnerList, "winnerList"),
         MEMBER(loserMap, "loserMap"),
         MEMBER(draw, "draw"))
DESCRIBE(PlayerStillInGame, GameMessage)
DESCRIBE(PlayerNotInGame, NetworkMessageEvent)
DESCRIBE(GamePaused, GameMessage,
         MEMBER(accountID, "accountID"),
         MEMBER(clock, "pauseClock"),
         MEMBER(forced, "forcePause"))
DESCRIBE_AS(ClassKind::Message, ReconnectToGame, void,
            MEMBER(gameID, "gameID"))
DESCRIBE(ResignGame, NetworkMessageEvent,
         MEMBER(gameID, "gameID"),
         MEMBER(gameNum, "gameNum"))
DESCRIBE(ResignMatch, NetworkMessageEvent,
         MEMBER(gameID, "gameID"))
DESCRIBE_AS(ClassKind::Message, RequestAILogging, void,
            MEMBER(gameID, "gameID"))
DESCRIBE_AS(ClassKind::Message, InteractedWithAThing, void,
            MEMBER(gameID, "gameID"),
            MEMBER(entity, "entityID"),
            MEMBER(flavor, "flavor"))
DESCRIBE(InteractedWithAThingEffect, EffectMessage,
         MEMBER(entityID, "entityID"),
         MEMBER(flavor, "flavor"))
DESCRIBE(AttackEffect, EffectMessage,
         MEMBER(attackerID, "attackerID"),
         MEMBER(defenderID, "defenderID"),
         MEMBER(effectType, "effectType"))
DESCRIBE(ClearAttackEffect, EffectMessage,
         MEMBER(attackerID, "attackerID"),
         MEMBER(defenderList, "defenderList"),
         MEMBER(effectType, "effectType"))
DESCRIBE(SwapAttackerEffect, EffectMessage,
         MEMBER(oldAttackerID, "oldAttackerID"),
         MEMBER(newAttackerID, "newAttackerID"))
DESCRIBE(GenericTriggerEffect, EffectMessage,
         MEMBER(source, "source"))
DESCRIBE_RECORD(GameLogMessage::LoggedMessage, void,
                MEMBER(key, "id"),
                MEMBER(textVars, "textVars"))
DESCRIBE(GameLogMessage, EffectMessage,
         MEMBER(message, "message"))
DESCRIBE(GameEffectMessage, EffectMessage,
         MEMBER(sourceID, "sourceID"),
         MEMBER(targets, "targets"),
         MEMBER(msg, "msg"))
// clang-format on

void RegisterMatchMessages() {
  // A message class described above belongs in this list, too. GameLogMessage::LoggedMessage isn't
  // in it, because it is a record that GameLogMessage holds by value, not a message that arrives
  // by itself.
  classes::Register<GameEnded, PlayerStillInGame, PlayerNotInGame, GamePaused, ReconnectToGame, ResignGame, ResignMatch,
                    RequestAILogging, InteractedWithAThing, InteractedWithAThingEffect, AttackEffect, ClearAttackEffect,
                    SwapAttackerEffect, GenericTriggerEffect, GameLogMessage, GameEffectMessage>();
}

}  // namespace client::match
