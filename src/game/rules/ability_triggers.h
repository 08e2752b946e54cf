#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// The reactions to removed pieces, and the outrage over warriors that move to sympathy. They must follow all that may
// have caused them: an ability, a battle, a whole phase.
namespace AbilityTriggerUtils {

struct TriggerOptions {
  bool saveGame = false;
  bool skipOstrelKeepFieldHospital = false;
  bool isResume = false;
};
// Runs the reactions that are still pending after `player` has acted, in this order: discards for lost gardens,
// outrage, the field hospital at the keep, payments for lost trade posts. For all but outrage, this calls
// SettleLosses() of the player who lost the pieces.
ActionPtr PostRemoveAbilityTriggers(KavonPlayerEntity& player, TriggerOptions options = {});

// Returns whether the player can still undo the latest step. That isn't possible while outrage, or a discard for a lost
// garden, is pending.
bool RemoveAbilityCanUndo(KavonPlayerEntity& player);

}  // namespace AbilityTriggerUtils

}  // namespace game
