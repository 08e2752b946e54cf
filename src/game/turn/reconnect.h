#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class KavonPlayerEntity;

// A resumed match goes on at the turn location of its player. These pick up what was in progress within that step;
// where nothing was, they yield nothing. All read the match when they are stepped:
//
//   co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
namespace ReconnectablePhaseUtils {

// Whether the player's ChosenAbility names one.
bool IsMidAbility(const KavonPlayerEntity& player);
// Whether the player is an automated opponent whose turn has begun.
bool IsMidScript(const KavonPlayerEntity& player);

// Finishes the player's ChosenAbility, clears it, and runs what follows from it. A phase that offers abilities which
// can be resumed begins with this.
Steps<ActionPtr> ReconnectActions(KavonPlayerEntity* player);

// Finishes the battle on record, whoever has begun it. One that isn't paid for is dropped, and the player chooses
// again.
Steps<ActionPtr> ReconnectCombat(KavonPlayerEntity* player);
// The same at the start of the turn, unless an ability or a card of the decree is in progress: what they do after their
// battle comes before anything else.
Steps<ActionPtr> ReconnectOpenCombat(KavonPlayerEntity* player);

// Has each wanderer damage the three items that it still owes for what `source` did.
Steps<ActionPtr> ReconnectDamageThreeActions(KavonPlayerEntity* source);

}  // namespace ReconnectablePhaseUtils

}  // namespace game
