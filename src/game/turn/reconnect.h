#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class KavonPlayerEntity;

// When a match is resumed, something may still be in progress, such as a battle. These functions finish it, and yield
// nothing if there is nothing to finish. They read the match when their steps run, not when they are called:
//
//   co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
namespace ReconnectablePhaseUtils {

// Returns whether an ability of the player is in progress, which means that ChosenAbility names one.
bool IsMidAbility(const KavonPlayerEntity& player);
// Whether the player is an automated opponent whose turn has begun.
bool IsMidScript(const KavonPlayerEntity& player);

// Finishes the ability in progress, clears the player's ChosenAbility, and runs the reactions to the ability. Each
// phase that offers an IResumableAbility must begin with this.
Steps<ActionPtr> ReconnectActions(KavonPlayerEntity* player);

// If the match was left during a battle, finishes this battle, whoever began it. If it hasn't been paid for, it is
// dropped, and the player chooses again.
Steps<ActionPtr> ReconnectCombat(KavonPlayerEntity* player);
// For the start of the turn: calls ReconnectCombat(), unless an ability or a card of the decree is in progress. The
// code that resumes the ability or the card also finishes its battle.
Steps<ActionPtr> ReconnectOpenCombat(KavonPlayerEntity* player);

// Makes each wanderer damage the three items that it still has to damage because of what `source` did.
Steps<ActionPtr> ReconnectDamageThreeActions(KavonPlayerEntity* source);

}  // namespace ReconnectablePhaseUtils

}  // namespace game
