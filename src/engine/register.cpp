/*
 * Registers the engine's own message and log classes by name, after those of the foundation that
 * it builds on.
 */
#include "engine/register.h"

#include "engine/entities/game_log.h"
#include "engine/messages/messages.h"
#include "foundation/json/json.h"
#include "foundation/register.h"

namespace engine {

void RegisterEngine() {
  RegisterFoundation();
  classes::Register<PostMulligan, ShowCutScene, TutorialEvent, PassToPlayer, GameLogEffect, ServerLoggingMessage>();
}

}  // namespace engine
