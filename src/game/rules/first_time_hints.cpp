/*
 * Forwards each request to the registered function, or returns an action that does nothing, so
 * that callers can yield the result without testing for registration.
 */
#include "game/rules/first_time_hints.h"

#include "engine/actions/decorators.h"
#include "engine/entities/player_entity.h"

namespace game {

ActionPtr FirstTimeHint(FirstTimeHints hint, PlayerEntity& player, Aim about) {
  return tellFirstTimeHint ? tellFirstTimeHint(hint, player, about) : Make<NoopAction>(player.match);
}

ActionPtr HideFirstTimeHint(FirstTimeHints hint, PlayerEntity& player) {
  return hideFirstTimeHint ? hideFirstTimeHint(hint, player, {}) : Make<NoopAction>(player.match);
}

}  // namespace game
