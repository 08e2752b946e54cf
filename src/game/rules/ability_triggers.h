#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// What must follow whatever may have removed pieces: an ability, a battle, a whole phase.
namespace AbilityTriggerUtils {

struct TriggerOptions {
  bool saveGame = false;
  bool skipOstrelKeepFieldHospital = false;
  bool isResume = false;
};
// The reactions that are pending, in their order: the cult's fear, outrage, the hospital at the keep, lost trade posts.
// The player is the one who acted. All but outrage are what the owner's SettleLosses() does.
ActionPtr PostRemoveAbilityTriggers(KavonPlayerEntity& player, TriggerOptions options = {});

// Whether what the player did can still be taken back: not while others have yet to react to it.
bool RemoveAbilityCanUndo(KavonPlayerEntity& player);

}  // namespace AbilityTriggerUtils

}  // namespace game
